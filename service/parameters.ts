export type Fields = Record<string, unknown>

/**
 * What a request carries. Names are found whatever their case, because the client writes `pageindex`, `pageIndex` and
 * `PageIndex`; values may come as text or as JSON values.
 */
export class Parameters {
  readonly #fields: Fields
  readonly #names: Map<string, string>

  constructor(fields: Fields) {
    this.#fields = fields
    this.#names = new Map(Object.keys(fields).map((name) => [name.toLowerCase(), name]))
  }

  has(name: string): boolean {
    return this.text(name) !== ''
  }

  value(name: string): unknown {
    return name in this.#fields ? this.#fields[name] : this.#fields[this.#names.get(name.toLowerCase()) ?? '']
  }

  /** Missing values, and the texts that scripts make of them, are empty. */
  text(name: string): string {
    const value = this.value(name)
    if (value === undefined || value === null || value === 'undefined' || value === 'null') return ''
    return typeof value === 'object' ? JSON.stringify(value) : String(value)
  }

  /** 0 when the value is missing or no number. */
  number(name: string): number {
    const value = Number(this.text(name))
    return Number.isFinite(value) ? value : 0
  }

  flag(name: string): boolean {
    return ['true', '1'].includes(this.text(name).toLowerCase())
  }

  /** A list, also when a repeated query parameter or a JSON text brings it. */
  list<T = unknown>(name: string): T[] {
    const value = this.value(name)
    if (Array.isArray(value)) return value as T[]
    const text = this.text(name)
    if (!text.startsWith('[')) return text ? [value as T] : []
    try {
      return JSON.parse(text) as T[]
    } catch {
      return []
    }
  }

  /** Ids from a list of numbers or texts. */
  ids(name: string): number[] {
    return this.list(name).map(Number).filter((id) => Number.isFinite(id))
  }

  all(): Fields {
    return { ...this.#fields }
  }
}
