import { pictureAddress } from '@/kw/api/pictureAddress'
import type { Tag } from '@/kw/components/tag'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { noChoice } from '@/kw/forms/formFields'
import { t } from '@/kw/locale'
import type { Actions } from '../actions/action'
import { type Days, noCustomWish, noDays, type FilterField } from './filterFields'

export interface CardFact {
  caption: string
  value: unknown
  isUser?: boolean
}

/** What the card of a document shows. Facts without a value are left out. */
export interface CardFacts {
  number: string
  tags?: (Tag | undefined)[]
  /** By whom or what people know the document: it stands out, beside the amount. */
  subject?: CardFact
  /** Nothing where there are none. */
  amount?: string | number
  /** What must be known of the amount, such as that it is without tax. */
  amountMark?: string
  rows: CardFact[]
  /** How many lines it has, in words. */
  count?: string
  /** What is seldom looked for. */
  details?: CardFact[]
  /** Whole addresses. */
  pictures?: string[]
  /** What the auditor has said. */
  audit?: { remark: string, by?: string | null, at?: string | null }
  /** Who entered it, and when. */
  by?: string | null
  at?: string | null
}

interface ChipRow<Filter> {
  /** One value of the filter, or a list for any number of them. */
  key: keyof Filter & string
  options: readonly { value: string | number, text: string }[]
}

/** How a list of documents may be opened from elsewhere. */
export interface ListStart {
  status?: number
  isOwnOnly: boolean
  partnerName: string
  days?: Days
}

/** How the documents of a kind stand in a list, and what can be done with them there. */
export interface DocumentCards<Row extends object> {
  /** The day under which a document stands; without it they stand as they come. */
  day?: (row: Row) => string
  card: (row: Row) => CardFacts
  open: (row: Row) => void
  actions?: Actions<Row>
  emptyText?: string
}

/** A list of documents: everything that differs from one kind to another. Make it in the setup of its screen. */
export interface DocumentList<Row extends object, Filter extends object, Counts = unknown> extends DocumentCards<Row> {
  rowKey: keyof Row
  pageSize?: number
  /** As the list starts. Everything that narrows it is in here, from whichever side. */
  filter: Filter
  load: (request: PageRequest<Filter>) => Promise<Page<Row> & { counts?: Counts }>
  search: { key: keyof Filter & string, hint: string }
  /** Unknown `counts` have not arrived yet. */
  chips?: (filter: Filter, counts?: Counts) => ChipRow<Filter>[]
  fields: FilterField<Filter>[]
  /** What else changes with a part of the filter: a new status may have other degrees to choose from. */
  follow?: (change: Partial<Filter>) => Partial<Filter>
  /** What an action changes of the filter, so that its document stays in sight. */
  afterAction?: (name: string) => Partial<Filter> | undefined
  /** Left out for those who may not. */
  add?: { caption: string, open: () => void }
}

/** The newest day first. Documents of one day stay in the order in which they came. */
export function byDay<Row>(rows: readonly Row[], day: (row: Row) => string): Row[] {
  const dated = rows.map((row) => ({ row, day: day(row) }))
  return dated.sort((one, other) => one.day < other.day ? 1 : one.day > other.day ? -1 : 0).map(({ row }) => row)
}

/** The text of a chip with the number of its documents, once that is known. */
export function withCount(text: string, count: number | undefined): string {
  return count === undefined ? t(text) : `${t(text)}(${count})`
}

export function pictureAddresses(names: string[] | undefined): string[] | undefined {
  return names?.map(pictureAddress)
}

const emptyValues = { text: '', phone: '', switch: false, days: noDays, choice: noChoice, custom: noCustomWish }

/** These fields without a value. */
export function emptied<Filter extends object>(fields: readonly FilterField<Filter>[]): Partial<Filter> {
  return Object.fromEntries(fields.map(({ key, type }) => [key, emptyValues[type]])) as Partial<Filter>
}
