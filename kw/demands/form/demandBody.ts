/*
 * Turns the demand in the form into the request body for a new or a changed one. Both build on
 * `mainBody` and `lineBody` and add what only they send.
 */
import type { Id } from '@/kw/api/types'
import { type DocumentLine, goodsBody } from '@/kw/goods-lines'
import type { Demand, DemandHeader } from './demand'

/** A new demand as the server takes it. */
export function newBody({ header, lines }: Pick<Demand, 'header' | 'lines'>) {
  return {
    requireOrderMain: { ...mainBody(header), purtype: header.purchaseType, ...header.custom },
    requireOrderDetails: lines.map((line) => ({ ...lineBody(line), lbs: line.hplb ?? '' })),
  }
}

/** A changed one. What it leaves out, such as the purchase type, stays as it is stored. */
export function changedBody(id: Id, { header, lines }: Pick<Demand, 'header' | 'lines'>) {
  // A line added during the change has no `hpd_id` and goes out with an empty id.
  return {
    oprateType: 0,
    requireOrderMain: { ...mainBody(header), id, orderIndex: header.number, sqr: header.applicant },
    requireOrderDetails: lines.map((line) => ({ id: line.hpd_id || '', ...lineBody(line) })),
  }
}

function mainBody({ date, warehouse, wantedBy, department, remark, project }: DemandHeader) {
  return {
    mvdt: date, ckId: warehouse.id, reqDate: wantedBy, depId: department.id, note: remark, ckName: warehouse.name,
    depName: department.name, projectid: project.id,
  }
}

function lineBody(line: DocumentLine) {
  const { hpid, sccs = '', msl, dj, zj, bz = '', projectid = '' } = line
  // The fields after `goodsBody` win over its own. A missing quantity becomes 0, but a missing
  // price stays empty, so that it differs from a price of 0.
  return { ...goodsBody(line), hpid: hpid || '', sccs, msl: msl ?? 0, dj: dj ?? '', zj: zj ?? '', notes: bz, projectid }
}
