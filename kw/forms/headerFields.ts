import type { Id } from '@/kw/api/types'
import { joined, t } from '@/kw/locale'
import { isEmpty } from './customFields'
import type { Choice, CustomField, FieldDisplay } from './formFields'

/** What every header has beside its own fields: the values of those that the company has added, by their keys. */
export interface HeaderRecord {
  custom: Record<string, string>
}

type KeyOf<Header, Value> = string & { [Key in keyof Header]: Header[Key] extends Value ? Key : never }[keyof Header]

/** Lets the user choose and ends with the field's new value, or with nothing. What else comes along, it fills in itself. */
type Choosing<Value> = () => Promise<Value | undefined>

/** How a field is entered, and where its value lives in the form's record. */
type Control<Header> =
  | { control: 'text' | 'tel' | 'number' | 'date', field: KeyOf<Header, string>, choose?: Choosing<string> }
  /** Only ever chosen. */
  | { control: 'choice', field: KeyOf<Header, string>, choose: Choosing<string> }
  | { control: 'choice', field: KeyOf<Header, Choice>, choose: Choosing<Choice> }
  /** Somebody with a record of their own, or a typed name. */
  | { control: 'name', field: KeyOf<Header, Choice>, choose: Choosing<Choice> }
  /** `agree` says whether a tapped one may be taken. */
  | { control: 'chips', field: KeyOf<Header, Id | boolean>, options: readonly { value: Id | boolean, text: string }[], choose?: undefined, agree?: (value: Id | boolean) => Promise<boolean> }

/** One field of a document's header. */
export type HeaderField<Header> = Control<Header> & {
  caption: string
  /** Its column in the field display, which says whether it is shown and required. Without one it is always there. */
  column?: string
  /** In place of what the field display says. */
  isShown?: boolean
  isRequired?: boolean
  /** Nearly every document needs it. The others are folded up, unless the company requires them. */
  isMain?: boolean
  /** The value is a person's name, which may come from WeCom. */
  isUser?: boolean
  /** Shown, but not to be changed. */
  isFixed?: boolean
  placeholder?: string
  /** What opens the choice beside a field that takes typed text, too. */
  chooseText?: string
  /** Opens the screen on which the choices are kept. */
  editChoices?: () => void
  /** The text may be scanned. */
  canScan?: boolean
  /** Told by a tap on the question mark beside the field. */
  explanation?: string
  /** What becomes of typed text when somebody leaves the field. */
  settle?: (entered: string) => string
  /** Dates and typed texts can be emptied at once. */
  isClearable?: boolean
  /** For dates. */
  max?: Date
  /** The id under which the server knows "nobody". */
  emptyId?: 0 | ''
  /** Required, it must be somebody with a record, not just a name. */
  needsRecord?: boolean
  /** Marked where it is required, and nobody insists. */
  isLenient?: boolean
  /** Said when the field is empty, in place of the usual words. */
  whenMissing?: string
  /** Said in a dialog that leads to the choice when the field is empty; otherwise a short message says so. */
  invitation?: string
}

/** A field as it is drawn. */
export interface HeaderRow<Header> {
  field: HeaderField<Header>
  caption: string
  isRequired: boolean
  isMain: boolean
}

export function rowsOf<Header>(fields: HeaderField<Header>[], display: FieldDisplay): HeaderRow<Header>[] {
  return fields
    .filter(({ column, isShown }) => isShown ?? (!column || display.shows(column)))
    .map((field) => {
      const isRequired = field.isRequired ?? Boolean(field.column && display.requires(field.column))
      return { field, caption: t(field.caption), isRequired, isMain: isRequired || Boolean(field.isMain) }
    })
}

/** The first thing that a form lacks: one of its own fields, in the given order, or a message about a custom one. */
export function missingIn<Header extends HeaderRecord>(
  header: Header, rows: HeaderRow<Header>[], custom: CustomField[], checkOrder: string[] = [],
): HeaderRow<Header> | string | undefined {
  const places = new Map(checkOrder.map((name, place) => [name, place]))
  const placeOf = ({ field }: HeaderRow<Header>) => places.get(field.field) ?? -1
  const row = [...rows].sort((a, b) => placeOf(a) - placeOf(b))
    .find(({ field, isRequired }) => isRequired && !field.isLenient && isMissing(header, field))
  if (row) return row
  const field = custom.find(({ key, isRequired }) => isRequired && isEmpty(header.custom[key]))
  return field && joined(t('请填写'), field.caption)
}

function isMissing<Header>(header: Header, field: HeaderField<Header>): boolean {
  return isEmpty(textOf(header, field)) || Boolean(field.needsRecord && !(header[field.field as keyof Header] as Choice).id)
}

/** The value in words. */
export function textOf<Header>(header: Header, { field }: HeaderField<Header>): string {
  const value = header[field as keyof Header] as Choice | Id | boolean | null | undefined
  return typeof value === 'object' ? value?.name ?? '' : String(value ?? '')
}

/** Folded rows in one line: what has been entered, or what could be. */
export function inOneLine(rows: { caption: string, text: string }[]): string {
  const texts = rows.map(({ text }) => text).filter(Boolean)
  return texts.length > 0 ? texts.join(' · ') : rows.map(({ caption }) => caption).join('、')
}
