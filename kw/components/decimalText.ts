/**
 * What may stand in a number field while somebody types: digits and one decimal point. Chinese keyboards give
 * full-width digits and "。" for the point, those of other countries a comma. Places beyond those that count stay, too:
 * a figure is rounded where its value is taken, never by dropping what was typed.
 */
export function decimalText(typed: string): string {
  const plain = typed.normalize('NFKC').replace(/。/g, '.').replace(/^(\d*),(?!\d{3}$)(\d*)$/, '$1.$2').replace(/[^\d.]/g, '')
  const [whole, ...rest] = plain.split('.')
  return rest.length ? `${whole}.${rest.join('')}` : whole!
}

/** The same where a figure may lie below 0. */
export function signedDecimalText(typed: string): string {
  return (/^\s*[-－]/.test(typed) ? '-' : '') + decimalText(typed)
}
