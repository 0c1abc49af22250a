import { reactive, shallowReactive, toRaw } from 'vue'
import { refusalIn } from '@/kw/api/requestEnded'

export interface PageRequest<Filter> {
  /** Counted from 1. */
  page: number
  pageSize: number
  filter: Filter
}

export interface Page<Row> {
  rows: Row[]
  /** Number of all matches; a list without it ends with the first page that is not full. */
  total?: number
}

/** What is asked for: the first page of what a filter lets through, the rows that are there once more, or the next page. */
type ListRequest = 'start' | 'refresh' | 'more'

/** A list as `PagedList` shows it. */
export interface ShownList<Row> {
  rows: Row[]
  /** Field that tells rows apart. */
  rowKey?: keyof Row
  filter: unknown
  loading?: ListRequest
  /** What did not arrive; `retry` asks for it again. */
  failed?: ListRequest
  /** Why the server has refused it. */
  refusal?: string
  /** Everything that matches is there. */
  finished: boolean
  /** Rows that have changed, by their keys: until fresh ones have come they are grey and take no taps. */
  outdated?: Set<unknown>
  loadMore: () => Promise<void>
  retry: () => Promise<void>
}

export interface PagedList<Row = unknown, Filter = unknown> extends ShownList<Row> {
  outdated: Set<unknown>
  /** Everything that narrows the list, from whichever side. Change it as a whole, and `reload`. */
  filter: Filter
  /** Of the rows in sight; unknown until the first page is there. */
  total?: number
  /** Under another filter the list starts anew; otherwise its rows are brought up to date where they are. */
  reload: (filter?: Filter) => Promise<void>
  /** With the first page alone, under the same filter. */
  restart: () => Promise<void>
  /** Changes a part of the filter. */
  narrow: (change: Partial<Filter>) => Promise<void>
  /** Puts a changed row in the place of the old one. Without one it has left the list. */
  replace: (row: Row, changed?: Row) => Promise<void>
}

interface Options<Row, Filter> {
  /** Larger pages suit filters of which the screen hides most rows. */
  pageSize?: number | ((filter: Filter) => number)
  filter?: Filter
  rowKey?: keyof Row
}

/**
 * Holds the rows of a list that the server hands out in pages. The page number rises only when its rows have
 * arrived, every page is asked for with the filter and the size of page one, and an answer to an older query is dropped: who waits
 * for it gets the latest one.
 */
export function usePagedList<Row, Filter = undefined>(
  load: (request: PageRequest<Filter>) => Promise<Page<Row>>,
  { pageSize = 20, filter, rowKey }: Options<Row, Filter> = {},
): PagedList<Row, Filter> {
  let held: { pages: number, filter: Filter, total?: number } | undefined
  let query = 0
  let latest = Promise.resolve()

  const list: PagedList<Row, Filter> = shallowReactive({
    rows: rowsOf([]),
    rowKey,
    filter: filter as Filter,
    total: undefined,
    loading: undefined,
    failed: undefined,
    refusal: undefined,
    finished: false,
    outdated: shallowReactive(new Set<unknown>()),
    reload,
    restart,
    narrow: (change) => reload({ ...list.filter, ...change }),
    replace,
    loadMore,
    retry: () => list.failed === 'more' ? loadMore() : reload(),
  })

  function rowsOf(rows: Row[]): Row[] {
    return reactive(rows) as Row[]
  }

  function reload(filter: Filter = list.filter): Promise<void> {
    list.filter = filter
    return ask('refresh')
  }

  function restart(): Promise<void> {
    held = undefined
    return ask('refresh')
  }

  async function loadMore(): Promise<void> {
    // Rows stay grey where what has become of them did not arrive: they come first.
    if (!list.loading && !list.finished) await ask(list.outdated.size > 0 ? 'refresh' : 'more')
  }

  async function replace(row: Row, changed?: Row): Promise<void> {
    const place = list.rows.indexOf(row)
    if (place < 0) return
    if (changed) list.rows[place] = changed
    // The pages that follow begin one row earlier now.
    else await reload()
  }

  function ask(wanted: 'refresh' | 'more'): Promise<void> {
    latest = bring(wanted, query += 1)
    return latest
  }

  async function bring(wanted: 'refresh' | 'more', asked: number): Promise<void> {
    const { filter: current } = list
    const pages = held && held.filter === current ? held.pages : 0
    const request = pages ? wanted : 'start'
    const last = request === 'refresh' ? pages : pages + 1
    let answer: Page<Row>[] | undefined
    list.loading = request
    list.failed = undefined
    list.refusal = undefined
    try {
      const known = request === 'more' ? [{ rows: list.rows, total: held!.total }] : []
      answer = [...known, ...await read(known.length ? last : 1, last, current)]
      if (asked === query && haveMoved(answer)) answer = await read(1, last, current)
    } catch (error) {
      if (asked === query) {
        list.refusal = refusalIn(error)
        throw error
      }
    } finally {
      if (asked === query) {
        list.loading = undefined
        if (answer) take(answer, last, current)
        else fail(request)
      }
    }
    if (asked < query) await latest
  }

  /** Page by page even when all are there already: servers limit how many rows they send at once. */
  function read(first: number, last: number, filter: Filter): Promise<Page<Row>[]> {
    const size = sizeFor(filter)
    return Promise.all(Array.from({ length: last - first + 1 }, async (_, place) => {
      // Where there are no rows, some servers leave them out, or answer with nothing at all.
      const answer: Partial<Page<Row>> | null = await load({ page: first + place, pageSize: size, filter })
      return { rows: answer?.rows ?? [], total: answer?.total }
    }))
  }

  function sizeFor(filter: Filter): number {
    return typeof pageSize === 'function' ? pageSize(filter) : pageSize
  }

  /** Somebody else has added or taken away rows between these pages: what has changed its page is missing, or there twice. */
  function haveMoved(pages: Page<Row>[]): boolean {
    const count = pages.reduce((sum, { rows }) => sum + rows.length, 0)
    return pages.some(({ total }) => total !== pages[0]!.total) || distinct(pages).length < count
  }

  function distinct(pages: Page<Row>[]): Row[] {
    const rows = pages.flatMap((page) => toRaw(page.rows))
    if (rowKey === undefined || pages.length === 1) return rows
    return [...new Map(rows.map((row) => [row[rowKey], row])).values()]
  }

  function take(pages: Page<Row>[], count: number, filter: Filter): void {
    const { rows: latest, total } = pages.at(-1)!
    if (pages[0]!.rows === list.rows) list.rows.push(...latest)
    else {
      list.rows = rowsOf(distinct(pages))
      list.outdated.clear()
    }
    list.total = total ?? list.rows.length
    list.finished = !latest.length || (total === undefined ? latest.length < sizeFor(filter) : list.rows.length >= total)
    held = { pages: count, filter, total }
  }

  function fail(request: ListRequest): void {
    list.failed = request
    if (request !== 'start') return
    // Rows of an older filter must not stand under the new one.
    held = undefined
    Object.assign(list, { rows: rowsOf([]), total: undefined, finished: false })
  }

  return list
}
