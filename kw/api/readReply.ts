import type { ApiReply, Rows } from './types'
import type { WireAnswer } from './wire'

/**
 * Fields that hold a figure, a state or a flag, whichever operation they come from. Ids, codes, numbers of documents and
 * telephones, and the company's own fields stay as they came, also where they look like figures.
 */
const FIGURES = new RegExp(`^(${[
  // Quantities, and limits of the stock
  String.raw`\w*msls?|\w*kcsl|(pd|(sum)?zx)?sl|sumlysml|\w*kc|\w*stock|(big|curr|total|(need)?return)num|(hp|kc|ckkc)(sx|xx)|\w*limit|stocklower`,
  // Amounts and prices; shares of a whole
  String.raw`\w*(zj|dj|je|cbj|ckj|amount|profit|precent)|taxhpzjz|taxrate`,
  // How many there are, and how long they last
  String.raw`\w*total|(today|yesterday|p[dyk]|stroke|can ?use|item)?count|hpkinds|hpsummary|(expired)?days|yxq`,
  // States, kinds and directions
  String.raw`\w*status|state|sourcetype|m[dt]?type|mddirect|dirc|orgin|dwheadtype|doctype|lastrevisersign|rightindex`,
  String.raw`is[a-z]\w*`,
  // Days and months of a trend
  String.raw`\d{4}(-\d\d){0,2}`,
].join('|')})$`, 'i')

/** An id of 0 stands for none, -1 for all or several. Settings name their items by texts. */
function isState(name: string, figure: string): boolean {
  return /^(?!item)\w*id$/i.test(name) && ['0', '-1'].includes(figure)
}

type WrittenReply = Partial<ApiReply> & { Status?: ApiReply['status'], ResData?: unknown }

/** What a server has written, unless it is no record. Some servers write figures as texts. */
export function readReply({ text, statusCode }: WireAnswer): WrittenReply | undefined {
  const written = text.replace(/"([\w-]+)":\s*"(-?\d+(?:\.\d+)?)"/g, (field, name: string, figure: string) => (
    FIGURES.test(name) || isState(name, figure) ? `"${name}":${Number(figure)}` : field
  ))
  try {
    const reply: unknown = JSON.parse(written)
    if (!reply || typeof reply !== 'object') return undefined
    return statusCode < 400 || isVerdict((reply as WrittenReply).status) ? reply : { ...reply, status: undefined }
  } catch {
    return undefined
  }
}

/** Gateways, too, write a `status`, such as 502. */
function isVerdict(status: unknown): boolean {
  return typeof status === 'boolean' || status === 0 || status === 1
}

/**
 * What a question is answered. Where a list is empty, some servers leave out its rows, or answer with nothing at all. A record
 * that is no list goes back to the server without them.
 */
export function withRows(answer: unknown): unknown {
  const record = (answer ?? {}) as Partial<Rows>
  if (typeof record !== 'object' || Array.isArray(record) || record.rows) return answer
  return Object.defineProperty(record, 'rows', { value: [], enumerable: false })
}
