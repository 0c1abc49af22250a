import { shallowRef, watch } from 'vue'
import { lookAfterwards } from '@/kw/api/requestEnded'
import type { RecordAction } from '@/kw/components/recordActions'
import type { Tag } from '@/kw/components/tag'
import { type Page, type PagedList, type PageRequest, usePagedList } from '@/kw/components/usePagedList'
import { onShow } from '@/platform/navigation'
import { useSaveLock } from '@/platform/saving'

/** How one record stands in its list. */
export interface RecordFacts {
  name: string
  /** It is a person's, and may come from WeCom. */
  isUser?: boolean
  tags?: Tag[]
  /** A quiet line below the name. */
  note?: string | null
  /** What a card shows when it is open. */
  details?: { caption: string, value?: string | null }[]
}

/** A list of records: everything that differs from one kind to another. */
interface RecordTable<Row extends object, Filter extends object> {
  rowKey: keyof Row
  /** Without a size the server hands out all records at once. */
  pageSize?: number
  /** As the list starts. Everything that narrows it is in here. */
  filter?: Filter
  search?: { key: keyof Filter & string, hint: string }
  load: (request: PageRequest<Filter>) => Promise<Pick<Page<Row>, 'rows'> & { total?: number }>
  row: (record: Row) => RecordFacts
  /** Mostly `change` and `remove` of `kw/components/recordActions`. */
  actions?: Record<string, RecordAction<Row>>
  /** Opens a dialog, which answers true when there is a new record, or a form. */
  add?: { caption: string, open: () => Promise<boolean> | void }
  /** Cards that fold open: `any` number of them, at first the uppermost, or `one` at a time. Otherwise records are plain rows. */
  cards?: 'any' | 'one'
  /** When to ask first: screens of a host app wait for its session. */
  begin?: (load: () => void) => void
}

export interface Records<Row extends object = object, Filter extends object = object>
  extends Pick<RecordTable<Row, Filter>, 'row' | 'actions' | 'add' | 'search' | 'cards'> {
  list: PagedList<Row, Filter>
  isOpen: (record: Row) => boolean
  fold: (record: Row) => void
  /** Runs an action with a record, or an addition; when it has changed something, the list is brought up to date where it stands. */
  run: (action: () => Promise<boolean> | void, record?: Row) => Promise<void>
}

/** `<RecordList :records="…" />` draws the whole screen, `<RecordRows>` the records alone. */
export function useRecords<Row extends object, Filter extends object = object>(table: RecordTable<Row, Filter>): Records<Row, Filter> {
  const { rowKey, pageSize, cards, begin = (load) => load() } = table
  let asked: Filter | undefined
  const list = usePagedList<Row, Filter>(async (request) => {
    asked = request.filter
    const { rows, total } = await table.load(request)
    return { rows, total: pageSize ? total : rows.length }
  }, { rowKey, pageSize, filter: table.filter })
  const { lockWhile } = useSaveLock()
  /** Nobody has folded anything yet while it is missing. */
  const opened = shallowRef<Row[keyof Row][]>()
  watch(() => list.filter, () => { opened.value = undefined })

  /** Its action may have opened a form. */
  let latest: Row | undefined

  begin(() => void list.reload())
  onShow(() => {
    if (latest) list.outdated.add(latest[rowKey])
    latest = undefined
    const isNarrowed = asked !== undefined && asked !== list.filter
    // Else the first page is still on its way, or somebody else begins.
    if (list.total !== undefined || list.failed || isNarrowed) void list.reload()
  })

  function isOpen(record: Row): boolean {
    return opened.value ? opened.value.includes(record[rowKey]) : cards === 'any' && list.rows[0] === record
  }

  function fold(record: Row): void {
    const others = cards === 'one' ? [] : list.rows.filter((other) => other !== record && isOpen(other)).map((other) => other[rowKey])
    opened.value = isOpen(record) ? others : [...others, record[rowKey]]
  }

  async function run(action: () => Promise<boolean> | void, record?: Row): Promise<void> {
    const renew = () => {
      if (record) list.outdated.add(record[rowKey])
      void list.reload()
    }
    latest = record
    await lockWhile(async () => {
      await lookAfterwards(Promise.resolve(action()), renew)
    })
  }

  return { ...table, list, isOpen, fold, run }
}
