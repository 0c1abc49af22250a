import type { Id } from '@/kw/api/types'
import { joined, t } from '@/kw/locale'
import { isEmpty } from './customFields'
import type { Choice, CustomField, FieldDisplay } from './formFields'

/** What a header may have beside its own fields: the values of those that the company has added, by their keys. */
export type HeaderRecord = object & { custom?: Record<string, string> }

type KeyOf<Header, Value> = string & { [Key in keyof Header]: Header[Key] extends Value ? Key : never }[keyof Header]

/**
 * Lets the user choose and ends with the field's new value, or with nothing. What else comes along, it fills in itself.
 * Lists mark `current`, the name that stands in the field.
 */
type Choosing<Value> = (current: string) => Promise<Value | undefined>

/** How a field is entered, and where its value lives in the form's record. */
type Control<Header> =
  | TypedText<Header>
  | { control: 'date', field: KeyOf<Header, string>, choose?: undefined, isClearable?: boolean, max?: 'today' }
  | Chosen & { field: KeyOf<Header, string>, choose: Choosing<string> }
  | Chosen & { field: KeyOf<Header, Choice>, choose: Choosing<Choice> }
  | NameOfSomebody<Header>
  | Chips<Header>

interface TypedText<Header> {
  control: 'text' | 'textarea' | 'tel' | 'number' | 'password'
  field: KeyOf<Header, string>
  /** Opened by a link beside the field, which `chooseText` names. */
  choose?: Choosing<string>
  chooseText?: string
  canScan?: boolean
  isClearable?: boolean
  /** Told by a tap on the question mark beside the field. */
  explanation?: string
  /** What becomes of typed text when somebody leaves the field. */
  settle?: (entered: string) => string
  /** A minus sign can be typed, and `settle` says what becomes of it. */
  isSigned?: boolean
  /** What is wrong with the typed text. Told when somebody leaves the field, and the form is not saved with it. */
  objection?: (entered: string) => string | undefined
}

/** Only ever chosen. */
interface Chosen {
  control: 'choice'
  /** Said in a dialog that leads to the choice when the field is empty; otherwise a short message says so. */
  invitation?: string
  /** Opens the screen on which the choices are kept. */
  editChoices?: () => void
  /** The value is a person's name, which may come from WeCom. */
  isUser?: boolean
  /** Something else can be chosen, but not nothing. */
  isLasting?: boolean
  /** The id that stands for a choice that was taken away. */
  emptyId?: 0 | ''
}

/** Somebody with a record of their own, or a typed name. */
interface NameOfSomebody<Header> {
  control: 'name'
  field: KeyOf<Header, Choice>
  choose: Choosing<Choice>
  /** The id under which the server knows "nobody". */
  emptyId?: 0 | ''
  /** Required, it must be somebody with a record, not just a name. */
  needsRecord?: boolean
  /** Hears of each name that is typed, and whether it belongs to whoever was chosen. */
  follow?: (typed: Choice) => void
}

interface Chips<Header> {
  control: 'chips'
  /** With a list, any number of them can be chosen. */
  field: KeyOf<Header, Id | boolean | Id[]>
  /** Names that people have given, such as those of warehouses, are not looked up. */
  options: readonly { value: Id | boolean, text: string, isName?: boolean }[]
  choose?: undefined
  /** Says whether a tapped one may be taken. */
  agree?: (value: Id | boolean) => Promise<boolean>
}

/**
 * A field with a `column` is shown and required as the company wants it, under the caption that `formPages.ts` has for it,
 * unless the form says otherwise. Any other is always there.
 */
type Naming<Column> = { column: Column, caption?: string } | { column?: undefined, caption: string }

/** One field of a document's header. */
export type HeaderField<Header, Column extends string = string> = Control<Header> & Naming<Column> & {
  /** In place of what the company wants. */
  isShown?: boolean
  isRequired?: boolean
  /** Nearly every document needs it. The others are folded up, unless the company requires them. */
  isMain?: boolean
  /** Shown, but not to be changed. */
  isFixed?: boolean
  placeholder?: string
  /** Marked where it is required, and nobody insists. */
  isLenient?: boolean
  /** Blanks are enough where it is required. */
  takesBlanks?: boolean
  /** Said when the field is empty, in place of the usual words. */
  whenMissing?: string
}

/** A field as it is drawn. */
export interface HeaderRow<Header> {
  field: HeaderField<Header>
  caption: string
  whenMissing: string
  isRequired: boolean
  isMain: boolean
}

export function rowsOf<Header>(
  fields: HeaderField<Header>[], display: FieldDisplay, captions: Partial<Record<string, string>> = {},
): HeaderRow<Header>[] {
  return fields
    .filter(({ column, isShown }) => isShown ?? (!column || display.shows(column)))
    .map((field) => {
      const caption = field.caption ?? captions[field.column ?? ''] ?? ''
      const isRequired = field.isRequired ?? Boolean(field.column && display.requires(field.column))
      return {
        field, caption: t(caption), whenMissing: t(field.whenMissing ?? `${caption}不能为空`), isRequired,
        isMain: isRequired || Boolean(field.isMain),
      }
    })
}

/** What a form lacks. */
export interface Missing<Header> {
  /** Of one of its own fields, or the key of one that the company has added. */
  name: string
  message: string
  field?: HeaderField<Header>
}

/** The first thing that a form lacks: one of its own fields, from top to bottom, or one that the company has added. */
export function missingIn<Header extends HeaderRecord>(
  header: Header, rows: HeaderRow<Header>[], custom: CustomField[],
): Missing<Header> | undefined {
  const row = rows.find(({ field, isRequired }) => isRequired && !field.isLenient && isMissing(header, field))
  if (row) return { name: row.field.field, message: row.whenMissing, field: row.field }
  const field = custom.find(({ key, isRequired }) => isRequired && isEmpty(header.custom?.[key]))
  return field && { name: field.key, message: joined(t('请填写'), field.caption) }
}

export function isMissing<Header>(header: Header, field: HeaderField<Header>): boolean {
  const text = textOf(header, field)
  if (isEmpty(field.takesBlanks ? text : text.trim())) return true
  return field.control === 'name' && Boolean(field.needsRecord) && !(header[field.field as keyof Header] as Choice).id
}

export function objectionTo<Header>(header: Header, field: HeaderField<Header>): string | undefined {
  return 'objection' in field ? field.objection?.(textOf(header, field)) : undefined
}

/** The value in words. */
export function textOf<Header>(header: Header, { field }: HeaderField<Header>): string {
  const value = header[field as keyof Header] as Choice | Id | Id[] | boolean | null | undefined
  return typeof value === 'object' && !Array.isArray(value) ? value?.name ?? '' : String(value ?? '')
}

/** Folded rows in one line: what has been entered, or what could be. */
export function inOneLine(rows: { caption: string, text: string }[]): string {
  const texts = rows.map(({ text }) => text).filter(Boolean)
  return texts.length > 0 ? texts.join(' · ') : rows.map(({ caption }) => caption).join(t('、'))
}
