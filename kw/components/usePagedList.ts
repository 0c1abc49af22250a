import { reactive } from 'vue'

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

export interface PagedList<Row = unknown, Filter = unknown> {
  rows: Row[]
  total: number
  loading: boolean
  /** Everything that matches is there. */
  finished: boolean
  /** The last page asked for did not arrive; `loadMore` asks for it again. */
  failed: boolean
  /** How often the filter has changed: each time the list begins at its top again. */
  filterChanges: number
  /** Starts again at page one, with a new filter or the one in use. */
  reload: (filter?: Filter) => Promise<void>
  loadMore: () => Promise<void>
}

/**
 * Holds the rows of a list that the server hands out in pages. The page number rises only when its rows have
 * arrived, every page is asked for with the filter of page one, and an answer to an older query is dropped.
 */
export function usePagedList<Row, Filter = undefined>(
  load: (request: PageRequest<Filter>) => Promise<Page<Row>>,
  { pageSize = 20, filter: firstFilter }: { pageSize?: number, filter?: Filter } = {},
): PagedList<Row, Filter> {
  let filter = firstFilter as Filter
  let pagesHeld = 0
  let query = 0

  const list = reactive({
    rows: [],
    total: 0,
    loading: false,
    finished: false,
    failed: false,
    filterChanges: 0,
    reload,
    loadMore,
  }) as PagedList<Row, Filter>

  function reload(next: Filter = filter): Promise<void> {
    if (next !== filter) list.filterChanges += 1
    filter = next
    pagesHeld = 0
    list.finished = false
    return loadPage()
  }

  async function loadMore(): Promise<void> {
    if (!list.loading && !list.finished) await loadPage()
  }

  async function loadPage(): Promise<void> {
    query += 1
    const asked = query
    const page = pagesHeld + 1
    let answer: Page<Row> | undefined
    list.loading = true
    list.failed = false
    try {
      answer = await load({ page, pageSize, filter })
    } finally {
      if (asked === query) take(page, answer)
    }
  }

  function take(page: number, answer: Page<Row> | undefined): void {
    list.loading = false
    list.failed = !answer
    // Rows of an older filter must not stand under the new one, also when the new page does not arrive.
    if (page === 1) {
      list.rows = []
      list.total = 0
    }
    if (!answer) return
    const { total } = answer
    // Some servers leave the rows out when there are none.
    const rows = answer.rows ?? []
    pagesHeld = page
    list.rows.push(...rows)
    list.total = total ?? list.rows.length
    list.finished = rows.length === 0 || (total === undefined ? rows.length < pageSize : list.rows.length >= total)
  }

  return list
}
