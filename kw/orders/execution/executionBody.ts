import { amountsBody, customBody, type DocumentLine, type ServerRow, splitByLocation, wholeLineBody } from '@/kw/goods-lines'
import type { Execution } from './execution'
import { type ExecutionKind, executionKinds } from './executionKinds'

/** The stock document as the server takes it: the form as it was filled in, and the same under the names of documents. */
export function executionBody(
  { header, lines }: Pick<Execution, 'header' | 'lines'>, kind: ExecutionKind, isOutAtCostPrice: boolean,
) {
  const { date, number, warehouse, type, department, partner, project, person, handler, phone, orderNumber, remark } = header
  const hasNoAmounts = isOutAtCostPrice && executionKinds[kind].direction === 'ck'
  return {
    orderDate: date, docNo: number, warehouse: warehouse.name, warehouseId: String(warehouse.id), type,
    depart: department.name, departId: department.id, company: partner.name, companyId: partner.id,
    projectid: project.id, projectName: project.name, contactPerson: '', contactPhone: phone, orderCode: orderNumber,
    ...header.custom,

    mvdh: number, mvdt: date, sqdt: date, acttype: type, dirc: 0, orderindex: orderNumber,
    ckid: Number(warehouse.id), ckname: warehouse.name, depid: department.id, depname: department.name,
    dwid: partner.id, dwname: partner.name, jhr: person, jbr: handler, tel: phone, bz: remark,
    ...kind === 'purchase' ? { isTempRk: header.isProvisional } : {},
    crklist: splitByLocation(lines).map((line) => lineBody(line, hasNoAmounts)),
  }
}

/** All that the order told of the line, with what was entered. */
function lineBody(line: DocumentLine, hasNoAmount: boolean): ServerRow {
  return {
    ...wholeLineBody(line),
    ...customBody(line.custom, 'Res'),
    canusekc: line.canUseKcsl,
    ...amountsBody(line),
    ...hasNoAmount ? { zj: undefined } : {},
  }
}
