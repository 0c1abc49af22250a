import { readAuthInfo } from '@/kw/api/launchState'
import { appprintdatatoimage, type PrintTemplate, queryPrintService } from '@/kw/api/printApi'
import { RequestEnded } from '@/kw/api/requestEnded'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { roundTo } from '@/platform/decimal'
import { showWaiting } from '@/platform/feedback'
import { readPicture } from '@/platform/pictures'
import { readStored } from '@/platform/storage'
import { type PaperSize, paperSize } from './paperSize'

/** Which document, in the words of the route. */
interface PrintSource {
  mid: Id
  act: string
  /** The kind of an order. */
  type: string
}

export interface PrintedDocument {
  pages: HTMLImageElement[]
  /** Without one, the pages take that of the labels in the printer. */
  size?: PaperSize
}

const templateTypes = new Map([
  ['rk', 1], ['ck', 2], ['order cg', 8], ['order xs', 10], ['order ly', 12], ['fh', 13], ['item', 14],
])

export function templateType({ act, type }: Pick<PrintSource, 'act' | 'type'>): number {
  return templateTypes.get(act === 'order' ? `order ${type}` : act) ?? 1
}

/** Companies print by templates of the server, or by a service of their own. */
export function printsByTemplate(): boolean {
  const stored = readStored<unknown>('printConf')
  try {
    const way = typeof stored === 'string' ? JSON.parse(stored) : stored
    return way?.itemID === '云打印'
  } catch {
    return false
  }
}

export async function printedByTemplate(source: PrintSource, template: PrintTemplate): Promise<PrintedDocument> {
  const { fileName } = template
  const pages = await fetchPages(await appprintdatatoimage({ mid: source.mid, type: templateType(source), fileName }))
  const [first] = pages
  const width = Math.floor(Number(template.width))
  return { pages, size: first && sizeOf(width, roundTo(width * first.naturalHeight / first.naturalWidth, 2)) }
}

/** Gives a text when the service refuses. */
export async function printedByService({ mid, act }: PrintSource): Promise<PrintedDocument | string> {
  const { appPrinturl, companyName = '' } = readProfile()
  if (!appPrinturl) return '公司未设置打印服务，请联系管理员'
  const answer = await queryPrintService(appPrinturl, { mid, sob: companyName, user: readAuthInfo().userName ?? '', act })
  if ('refusal' in answer) return answer.refusal
  const [width = 0, height = 0] = answer.size.split('*').map(parseFloat)
  return { pages: await fetchPages(answer.pages), size: sizeOf(Math.floor(width), Math.floor(height)) }
}

function sizeOf(width: number, height: number): PaperSize | undefined {
  return width > 0 && height > 0 ? paperSize(width, height) : undefined
}

/** As long as for any request. */
const PATIENCE_MS = 60_000

/** All or none: nobody shall print a document with a page missing. */
async function fetchPages(addresses: string[]): Promise<HTMLImageElement[]> {
  const tooLate = new Promise<never>((_, reject) => { setTimeout(reject, PATIENCE_MS) })
  try {
    return await showWaiting(Promise.race([Promise.all(addresses.map(readPicture)), tooLate]))
  } catch {
    throw new RequestEnded({ answered: false })
  }
}
