import {
  type BatchRecord, djiswhowedit, getprojectmsl, type PriceRights, querykwinfo, queryhpbatchinfo_1_0,
} from '@/kw/api/generalApi'
import { RequestEnded } from '@/kw/api/requestEnded'
import type { Id } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import type { Kind } from '@/kw/documents/kinds'
import { tell } from '@/kw/locale/dialogs'
import { type LocationStockRow, mayTakeFrom } from '@/kw/pickers'
import { lineRules } from '../lineRules'
import type { DocumentLine } from '../documentLine'
import { hasAmounts } from '../listPolicy'
import type { LineEntry } from './useLineEntry'

/** Where goods of a document lie. */
export interface GoodsPlace {
  ckid: Id
  hpid: Id
}

/** Whoever may apply for something may say what it costs. */
export async function loadPriceRights(kind: Kind, isRequisition: boolean): Promise<PriceRights | undefined> {
  if (lineRules[kind].isApplication) return { isdjshow: hasAmounts(kind, companySettings()), isdjedit: true }
  const djtype = kind === 'ck' && isRequisition ? 5 : lineRules[kind].djtype
  if (!djtype) return undefined
  const { data } = await djiswhowedit({ djtype, isdoccreater: false, isedit: false, isrkck: false })
  return data.resData
}

export async function findLocation(place: GoodsPlace, kind: Kind, name: string): Promise<LocationStockRow | undefined> {
  const { data } = await querykwinfo({
    ckid: place.ckid,
    direction: lineRules[kind].way === 'in' ? 1 : 2,
    hpid: place.hpid,
    isshowkcsl: false,
    kwname: name,
    pageindex: 1,
    pagesize: 10,
    isCompleteMatch: true,
  })
  return data.resData.rows[0]
}

/** The location that a scanned text names, where the line may have it. */
export async function scannedLocation(entry: LineEntry, place: GoodsPlace, kind: Kind, name: string): Promise<LocationStockRow> {
  const location = await entry.include(findLocation(place, kind, name), 'location')
  return entry.include(permitted(location, kind), 'location')
}

async function permitted(location: LocationStockRow | undefined, kind: Kind): Promise<LocationStockRow> {
  if (!location) await tell('库位不存在')
  else if (lineRules[kind].way !== 'out' || await mayTakeFrom(location)) return location
  throw new RequestEnded()
}

/** The batches whose numbers hold a text. */
export async function findBatches(place: GoodsPlace, batchCode: string): Promise<BatchRecord[]> {
  const { data } = await queryhpbatchinfo_1_0({
    hpid: place.hpid,
    isOnlyShowStock: false,
    batchno: batchCode,
    ckid: place.ckid,
    isNoShowExpired: false,
    sortfiled: '',
    sortrule: '',
    isContiansDefaultBatch: false,
    pageindex: 1,
    pagesize: 999,
  })
  return data.resData.rows
}

/** The batch that a scanned text names. */
export async function scannedBatch(entry: LineEntry, place: GoodsPlace, code: string): Promise<BatchRecord> {
  const batches = await entry.include(findBatches(place, code), 'batch')
  return entry.include(named(code, batches), 'batch')
}

async function named(code: string, batches: BatchRecord[]): Promise<BatchRecord> {
  if (batches.length === 0) await tell('批次不存在')
  const batch = batches.find(({ batchCode }) => batchCode === code)
  if (!batch) throw new RequestEnded()
  return batch
}

/** What a line says of its project: its name, and the stock of the goods that it holds. */
async function findProject({ ckid, hpid }: GoodsPlace, projectid: Id): Promise<Partial<DocumentLine>> {
  const { data } = await getprojectmsl({ ckid, projectInfos: [{ hpid, projectid }] })
  const [project] = data.resData
  return project ? { projectName: project.name, projectMsl: project.msl } : {}
}

/** Puts the line under a project. What the server knows of that shows when it comes, unless another one was chosen meanwhile. */
export async function takeProject(entry: LineEntry, place: GoodsPlace, project: Id): Promise<void> {
  const projectid = Number(project)
  if (Number(entry.line.value.projectid) !== projectid) entry.change({ projectid, projectName: '', projectMsl: '' })
  const known = await entry.whileOpen(findProject(place, projectid))
  if (Number(entry.line.value.projectid) === projectid) entry.change(known)
}
