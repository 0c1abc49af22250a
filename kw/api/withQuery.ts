import { encodeText } from '@/platform/encodeText'

/** Adds fields to an address as query parameters: a list repeats its name, a missing value stays out. */
export function withQuery(address: string, fields: object = {}): string {
  const parameters = Object.entries(fields).flatMap(([name, value]) =>
    [value].flat()
      .filter((single) => single !== undefined)
      .map((single) => `${name}=${encodeText(single ?? '')}`))
  if (!parameters.length) return address
  return address + (address.includes('?') ? '&' : '?') + parameters.join('&')
}
