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

function tokens(text: string): string[] {
  return text.split(/[,，;；\s]+/)
}
