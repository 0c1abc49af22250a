import { gethpimg } from '@/kw/api/docHistoryApi'
import { editrequireorderinit, type StoredDemand } from '@/kw/api/generalApi'
import type { Id, StoredPicture } from '@/kw/api/types'
import { kinds } from '@/kw/documents/kinds'
import type { Choice } from '@/kw/forms/formFields'
import { type DocumentLine, readLine } from '@/kw/goods-lines'
import { type ImageItem, inTurn, isFile, withStored } from '@/kw/pictures'
import { dayOf } from '@/platform/dates'

/** A purchase demand while it is being entered or changed. */
export interface Demand {
  header: DemandHeader
  lines: DocumentLine[]
  pictures: ImageItem[]
  /** Stored attachments that are no pictures. */
  files: StoredPicture[]
  /** Ids of the stored pictures and files that the user took away. */
  removed: Id[]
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

const none: Choice = { id: '', name: '' }
const CUSTOM_KEYS = [
  'res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8', 'resf1', 'resf2', 'resd1', 'resd2',
]

export function newDemand(): Demand {
  return {
    header: {
      date: dayOf(new Date()), number: '', warehouse: none, department: none, wantedBy: '', purchaseType: '', project: none,
      remark: '', custom: Object.fromEntries(CUSTOM_KEYS.map((key) => [key, ''])),
    },
    lines: [], pictures: [], files: [], removed: [],
  }
}

type Main = NonNullable<StoredDemand['requireOrderMain']>

async function load(id: Id) {
  const { requireOrderMain, requireOrderDetails } = (await editrequireorderinit({ id, isapp: true })).data.resData
  const main: Main = requireOrderMain ?? {}
  return {
    main,
    warehouse: choice(main.ckId, main.ckName),
    lines: (requireOrderDetails ?? []).map((row): DocumentLine => ({
      ...readLine(row, 'res', main.ckId ?? ''), hpd_id: Number(row.id), isbckkc: Boolean(main.ckId),
    })),
  }
}

/** A copy begins with the warehouse and the goods of the other demand. */
export async function copyDemand(demand: Demand, id: Id): Promise<void> {
  const { warehouse, lines } = await load(id)
  demand.header.warehouse = warehouse
  demand.lines = lines
}

export async function loadDemand(demand: Demand, id: Id): Promise<void> {
  const [{ main, warehouse, lines }, pictures] = await Promise.all([
    load(id),
    // Right after its save, the pictures of a demand are still being stored.
    inTurn(() => gethpimg({ hpid: id, type: kinds.cgxq.pictureOwner })),
  ])
  const { rows } = pictures.data.resData
  demand.header = {
    ...demand.header,
    date: dayOf(main.mvdt),
    number: text(main.orderIndex),
    warehouse,
    department: choice(main.depId, main.depName),
    wantedBy: dayOf(main.reqDate),
    project: choice(main.projectid, main.projectname),
    remark: text(main.note),
    applicant: text(main.sqr),
  }
  demand.lines = lines
  demand.pictures = withStored(demand.pictures, rows, demand.removed)
  demand.files = rows.filter((row) => isFile(row) && !demand.removed.includes(row.id))
}

function text(value: Main[string]): string {
  return String(value ?? '')
}

function choice(id: Main[string], name: Main[string]): Choice {
  return { id: id || '', name: text(name) }
}
