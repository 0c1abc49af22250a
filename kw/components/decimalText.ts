/**
 * What may stand in a number field while somebody types: digits and one decimal point. Chinese keyboards give
 * full-width digits and "。" for the point.
 */
export function decimalText(typed: string, places = 8): string {
  const plain = typed.normalize('NFKC').replace(/。/g, '.').replace(/[^\d.]/g, '')
  const [whole, ...rest] = plain.split('.')
  if (!rest.length || places === 0) return whole
  return `${whole}.${rest.join('').slice(0, places)}`
}
