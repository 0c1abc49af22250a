import type { CustomCaption } from '@/kw/forms/customFields'
import type { Choice } from '@/kw/forms/formFields'
import { t } from '@/kw/locale'

export interface Days {
  from: string
  to: string
}

/** A field of the company's own, and the text that it should have. */
export interface CustomWish extends CustomCaption {
  text: string
}

/** One field by which a list can be narrowed, named by its place in the list's filter. */
export interface FilterField<Filter> {
  key: keyof Filter & string
  caption: string
  /**
   * What it holds: `text` and `phone` a text, `switch` true or false, `days` a `Days`, `choice` a `Choice`, `custom` a
   * `CustomWish`.
   */
  type: 'text' | 'phone' | 'switch' | 'days' | 'choice' | 'custom'
  /** Stands above the list, with this invitation. */
  inBar?: string
  /** Only there, not in the drawer. */
  isBarOnly?: boolean
  hint?: string
  /** Days can lie in the future. */
  isAhead?: boolean
  /** Whether it means anything beside what else is entered. */
  isOffered?: (entered: Filter) => boolean
  /** Above the list, days stand with their caption, for other days can stand beside them. */
  isNamed?: boolean
  /** Asks for the value of a `choice`; nothing leaves it as it is. Lists mark `current`, the name of the chosen one. */
  choose?: (current: string) => Promise<Choice | undefined>
  /** The fields that a `custom` one can mean. */
  captions?: () => Promise<CustomCaption[]>
}

export const noDays: Days = { from: '', to: '' }
export const noCustomWish: CustomWish = { key: '', caption: '', text: '' }

/** The places of the company's own text fields by which servers can search documents, which may have more. */
const SEARCHED = [1, 2, 3, 4, 5, 6, 7, 8]

/** The wish as servers take it: every field, and a text in one of them. */
export function customQuery({ key, text }: CustomWish, prefix: 'Res' | 'res'): Record<string, string> {
  return Object.fromEntries(SEARCHED.map((place) => prefix + place).map((field) => [field, field === key ? text : '']))
}

/** What a field holds in words; empty when it narrows nothing. */
export function valueInWords(
  { type, caption, isNamed }: Pick<FilterField<never>, 'type' | 'caption' | 'isNamed'>, value: unknown,
): string {
  switch (type) {
    case 'switch': return value ? t(caption) : ''
    case 'days': {
      const days = daysInWords(value as Days)
      return days && isNamed ? `${t(caption)} ${days}` : days
    }
    case 'choice': return (value as Choice).name
    case 'custom': return (value as CustomWish).text && `${(value as CustomWish).caption} ${(value as CustomWish).text}`.trim()
    default: return String(value ?? '')
  }
}

function daysInWords({ from, to }: Days): string {
  if (from === to) return from
  return `${from} ${t('至')} ${to}`.trim()
}
