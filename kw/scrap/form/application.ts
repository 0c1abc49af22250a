/*
 * Holds the data of one application between the form and the server. `newApplication` gives the
 * blank state, `loadApplication` fills that same object from a stored document, and
 * `applicationBody` turns it into the request for either kind. The header's `source` decides which
 * other fields count: the warehouse with 2, the holder with 1, neither with 3. Loading keeps each
 * row's own id on its line, so that saving can send it back.
 */
import { gethpimg } from '@/kw/api/docHistoryApi'
import { insistOnRecord } from '@/kw/api/requestEnded'
import type { ScrapSource } from '@/kw/api/scrapApi'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { kinds } from '@/kw/documents/kinds'
import { type Choice, noChoice, storedChoice } from '@/kw/forms/formFields'
import { type DocumentLine, readLine } from '@/kw/goods-lines'
import { type Attachments, takeAttachments } from '@/kw/pictures'
import { dayOf, parseTime } from '@/platform/dates'
import { type ScrapKind, scrapKinds } from '../scrapKinds'

/** An application to scrap goods, or a report that they are lost, while it is being entered or changed. */
export interface Application extends Attachments {
  header: ApplicationHeader
  lines: DocumentLine[]
}

interface ApplicationHeader {
  date: string
  /** Empty lets the server number the document. */
  number: string
  source: ScrapSource
  warehouse: Choice
  /** Who has the goods. */
  holder: Choice
  scrapWarehouse: Choice
  /** Id 0 as long as nobody has chosen or cleared one. */
  department: Choice
  /**
   * Saved and loaded by its text: the request carries the name, and a stored reason serves as both
   * id and name.
   */
  reason: Choice
  remark: string
}

/** A simple account can only name what its user holds himself. */
export function newApplication(isRequisitioner: boolean): Application {
  // The user's name also serves as the holder's id, because requests identify a holder by name.
  const { name = '' } = readProfile()
  return {
    header: {
      date: dayOf(new Date()), number: '', source: isRequisitioner ? 1 : 2, warehouse: noChoice,
      holder: isRequisitioner ? { id: name, name } : noChoice, scrapWarehouse: noChoice, department: { id: 0, name: '' }, reason: noChoice, remark: '',
    },
    lines: [], pictures: [], files: [], removed: [],
  }
}

export async function loadApplication(application: Application, kind: ScrapKind, orderIndex: string): Promise<void> {
  const { lines, main } = scrapKinds[kind]
  const record = insistOnRecord((await main({ orderIndex })).data.resData)
  // The main record has to come first, since its `id` is needed to ask for the lines and the
  // pictures.
  const { id, orgin, orginId, orginName, departmentId, department } = record
  const loadPictures = async () => (await gethpimg({ hpid: id, type: kinds[kind].pictureOwner })).data.resData.rows
  // Both are fetched together, and the application is touched only afterwards: if either fails, it
  // stays as it was.
  const [{ data }, pictures] = await Promise.all([
    lines(kind === 'df' ? { scrapId: id, isApp: true } : { lossId: id, isApp: true }), loadPictures(),
  ])
  // Writes into the existing header object instead of replacing it. The holder is stored by name
  // alone, so the name becomes its id, too.
  Object.assign(application.header, {
    date: dayOf(record.mvdt),
    number: record.orderIndex,
    source: orgin,
    warehouse: orgin === 2 ? storedChoice(orginId, orginName) : noChoice,
    holder: orgin === 1 ? storedChoice(orginName, orginName) : noChoice,
    scrapWarehouse: storedChoice(record.ckId, record.ckName),
    department: { id: departmentId ?? 0, name: department ?? '' },
    reason: storedChoice(record.reason, record.reason),
    remark: record.note ?? '',
  })
  // The row's id becomes `hpd_id`, which `applicationBody` returns as the line's `id`: row 9 goes
  // back as 9, while a line added since has none and goes as null.
  application.lines = data.resData.rows.map((row) => ({ ...readLine(row, 'res'), hpd_id: Number(row.id) }))
  takeAttachments(application, pictures, loadPictures)
}

/** The document as the server takes it; a new one has no id yet. */
export function applicationBody(
  kind: ScrapKind, { header, lines, pictures, files }: Application, { id, isRequisitioner }: { id: Id | null, isRequisitioner: boolean },
): object {
  const { prefix } = scrapKinds[kind]
  const isScrap = kind === 'df'
  const { source } = header
  // A number of nothing but blanks is sent as an empty string. Department id 0 becomes null, but a
  // cleared one keeps its empty id, so the two can be told apart. Lines without an `hpid` are left
  // out.
  return {
    [`${prefix}AddOrUpdateMain`]: {
      mvdt: header.date || parseTime(new Date()),
      orderIndex: header.number.trim() && header.number,
      orgin: source,
      orginId: source === 2 ? header.warehouse.id : 0,
      lyMan: source === 1 ? header.holder.name : '',
      sourceOrderIndex: source === 3 ? undefined : '',
      ...isScrap && { ckId: header.scrapWarehouse.id || 0 },
      departmentId: header.department.id === 0 ? null : header.department.id,
      reason: header.reason.name,
      note: header.remark,
      operateOrgin: '手机端',
      ...isRequisitioner && { isPublic: true },
      [`${prefix}Id`]: id,
    },
    [`${prefix}AddOrUpdateDetailList`]: lines.filter(({ hpid }) => hpid).map(({ hpd_id, hpid, msl, dj, zj, bz, movedId }) => ({
      id: hpd_id ?? null, hpid, msl: msl || 0, ...isScrap && { dj: dj || 0, zj: zj || 0 }, note: bz || undefined,
      movedId: source === 1 ? movedId : 0,
    })),
    remainimgids: [...pictures.flatMap((picture) => picture.id || []), ...files.map((file) => file.id)],
  }
}
