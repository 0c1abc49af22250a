import { encodeText } from '@/platform/encodeText'

/** What a screen is opened with. Objects and lists travel in the history entry, everything else in the address. */
export type QueryInput = Record<string, unknown>

interface Address {
  path: string
  /** Texts as they stood in the address, decoded once. */
  texts: Record<string, string>
}

/** Anybody can have written it. */
type Claim<T> = T extends object ? { readonly [K in keyof T]: Claim<T[K]> } : T

export class Query {
  constructor(
    private readonly texts: Record<string, string>,
    private readonly values: Record<string, unknown>,
  ) {}

  has(key: string): boolean {
    return key in this.texts || key in this.values
  }

  text(key: string): string {
    return this.texts[key] ?? ''
  }

  number(key: string): number | undefined {
    const text = this.text(key).trim()
    const number = Number(text)
    return text === '' || Number.isNaN(number) ? undefined : number
  }

  flag(key: string): boolean {
    return ['true', '1'].includes(this.text(key))
  }

  /** An object or list that another screen has handed over, and nothing else: an address cannot bring it. */
  value<T>(key: string): T | undefined {
    return copyOf(this.values[key] as T | undefined)
  }

  /**
   * The same where a link may claim it too, as JSON text. Unreadable text counts as nothing. It is there to be shown:
   * nobody who enters something takes such lists.
   */
  claim<T>(key: string): Claim<T> | undefined {
    return (this.value<T>(key) ?? parseJson<T>(this.text(key))) as Claim<T> | undefined
  }
}

export function splitQuery(input: QueryInput): { texts: Record<string, string>, values: Record<string, unknown> } {
  const texts: Record<string, string> = {}
  const values: Record<string, unknown> = {}
  for (const [key, value] of Object.entries(input)) {
    if (value === undefined || value === null) continue
    if (typeof value === 'object') values[key] = copyOf(value)
    else texts[key] = String(value)
  }
  return { texts, values }
}

export function formatAddress(path: string, texts: Record<string, string>): string {
  const pairs = Object.entries(texts).map(([key, text]) => `${encodeText(key)}=${encodeText(text)}`)
  return pairs.length > 0 ? `#${path}?${pairs.join('&')}` : `#${path}`
}

export function parseAddress(hash: string): Address {
  const address = hash.replace(/^#/, '')
  const mark = address.indexOf('?')
  const path = mark < 0 ? address : address.slice(0, mark)
  return { path: path || '/', texts: mark < 0 ? {} : parseTexts(address.slice(mark + 1)) }
}

export function parseTexts(query: string): Record<string, string> {
  const texts: Record<string, string> = {}
  for (const pair of query.replace(/^\?/, '').split('&')) {
    if (!pair) continue
    const equals = pair.indexOf('=')
    const key = equals < 0 ? pair : pair.slice(0, equals)
    texts[decode(key)] = equals < 0 ? '' : decode(pair.slice(equals + 1))
  }
  return texts
}

/** Screens never share an object: what is handed over is a copy. */
export function copyOf<T>(value: T): T {
  return value === undefined ? value : JSON.parse(JSON.stringify(value)) as T
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function parseJson<T>(text: string): T | undefined {
  for (const candidate of [text, decode(text)]) {
    try {
      const value: unknown = JSON.parse(candidate)
      if (typeof value === 'object' && value !== null) return value as T
    } catch {
      // Not JSON, or encoded once more by the sender: the next candidate tells.
    }
  }
  return undefined
}
