/** For one value of an address. Half of an emoji, which a text that was cut short may end with, cannot be encoded. */
export function encodeText(text: unknown): string {
  return encodeURIComponent(String(text).replace(/\p{Surrogate}/gu, '\uFFFD'))
}
