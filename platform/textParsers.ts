/** Pick a partner's details out of pasted text. Each gives an empty text when it finds nothing. */

export function parseCompanyName(text: string): string {
  return tokens(text).find((token) => token.includes('有限公司')) ?? ''
}

export function parseAddress(text: string): string {
  return tokens(text)
    .filter((token) => /[省市区县]/.test(token))
    .map((token) => token.split('。')[0]!)
    .find((address) => !address.includes('公司')) ?? ''
}

export function parseContactName(text: string): string {
  return tokens(text).find((token) => /^[\u4e00-\u9fa5]{1,4}$/.test(token)) ?? ''
}

export function parsePhoneNumber(text: string): string {
  return tokens(text).find((token) => /^1[3-9]\d{9}$/.test(token)) ?? ''
}

/** Numbers are copied with blanks, hyphens and the code of the country. */
export function plainPhoneNumber(text: string): string {
  return text.replace(/[\s-]/g, '').replace(/^(\+|00)86/, '')
}

/** Each number in a field, as it is written there: with blanks and hyphens, and after a comma its extension. */
export function phoneNumbersIn(text: string): string[] {
  const parts = text
    // Whole numbers often have no more than a blank, a hyphen or a bracket between them and what follows.
    .replace(/(\d{8})\s*[^\d\s+]/g, '$1/')
    .replace(/(\d{7})\s+(?=[+(]?\d[\d-]{6})/g, '$1/')
    .split(/[^\d\s+().（）-]+/)
    .map((part) => part.replace(/^[^\d+(]+|\D+$/g, ''))
  const numbers: string[] = []
  for (const part of parts.filter(Boolean)) {
    if (isWhole(part) || numbers.length === 0) numbers.push(part)
    else numbers.push(`${numbers.pop()},${part}`)
  }
  return numbers.some(isWhole) ? numbers.filter(isWhole) : numbers
}

function isWhole(number: string): boolean {
  return number.replace(/\D/g, '').length >= 7
}

function tokens(text: string): string[] {
  return text.split(/[,，;；\s]+/)
}
