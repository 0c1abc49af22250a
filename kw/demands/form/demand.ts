import { editrequireorderinit } from '@/kw/api/generalApi'
import { insistOnRecord } from '@/kw/api/requestEnded'
import type { Id } from '@/kw/api/types'
import { askForDemandPictures } from '@/kw/documents/storedDocuments'
import { ownTexts } from '@/kw/forms/customFields'
import { type Choice, noChoice, storedChoice } from '@/kw/forms/formFields'
import { type DocumentLine, readLine } from '@/kw/goods-lines'
import { type Attachments, takeAttachments } from '@/kw/pictures'
import { dayOf } from '@/platform/dates'

/** A purchase demand while it is being entered or changed. */
export interface Demand extends Attachments {
  header: DemandHeader
  lines: DocumentLine[]
}

export interface DemandHeader {
  date: string
  /** Empty lets the server number the demand. */
  number: string
  warehouse: Choice
  department: Choice
  /** The day on which the goods are wanted. */
  wantedBy: string
  purchaseType: string
  /** Id -1 stands for a project on each line. */
  project: Choice
  remark: string
  /** Stands in stored demands, and nobody changes it here. */
  applicant?: string
  /** `res1` to `res8`, `resf1`, `resf2`, `resd1`, `resd2`. */
  custom: Record<string, string>
}

export function newDemand(): Demand {
  return {
    header: {
      date: dayOf(new Date()), number: '', warehouse: noChoice, department: noChoice, wantedBy: '', purchaseType: '', project: noChoice,
      remark: '', custom: ownTexts('cgxq'),
    },
    lines: [], pictures: [], files: [], removed: [],
  }
}

async function load(id: Id) {
  const { requireOrderMain, requireOrderDetails } = (await editrequireorderinit({ id, isapp: true })).data.resData
  const main = insistOnRecord(requireOrderMain)
  return {
    main,
    warehouse: storedChoice(main.ckId, text(main.ckName)),
    lines: (requireOrderDetails ?? []).map((row): DocumentLine => ({ ...readLine(row, 'res', main.ckId ?? ''), hpd_id: Number(row.id) })),
  }
}

/** A copy begins with the warehouse and the goods of the other demand. */
export async function copyDemand(demand: Demand, id: Id): Promise<void> {
  const { warehouse, lines } = await load(id)
  demand.header.warehouse = warehouse
  demand.lines = lines
}

export async function loadDemand(demand: Demand, id: Id): Promise<void> {
  const loadPictures = async () => (await askForDemandPictures(id)).data.resData.rows
  const [{ main, warehouse, lines }, pictures] = await Promise.all([load(id), loadPictures()])
  demand.header = {
    ...demand.header,
    date: dayOf(main.mvdt),
    number: text(main.orderIndex),
    warehouse,
    department: storedChoice(main.depId, text(main.depName)),
    wantedBy: dayOf(main.reqDate),
    project: storedChoice(main.projectid, text(main.projectname)),
    remark: text(main.note),
    applicant: text(main.sqr),
  }
  demand.lines = lines
  takeAttachments(demand, pictures, loadPictures)
}

function text(value?: string | number | null): string {
  return String(value ?? '')
}
