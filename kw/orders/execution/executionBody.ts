import { amountsBody, customBody, type DocumentLine, goesAtCostPrice, type ServerRow, splitByLocation, wholeLineBody } from '@/kw/goods-lines'
import { headerBody } from '@/kw/stock-documents'
import type { Execution } from './execution'
import { type ExecutionKind, executionKinds } from './executionKinds'

/** The stock document as the server takes it: the form as it was filled in, and the same under the names of documents. */
export function executionBody(
  { header, lines }: Pick<Execution, 'header' | 'lines'>, kind: ExecutionKind, isOutAtCostPrice: boolean,
) {
  const { date, number, warehouse, type, department, partner, phone, orderNumber } = header
  const hasNoAmounts = goesAtCostPrice(executionKinds[kind].direction, { isOutAtCostPrice })
  return {
    orderDate: date, docNo: number, warehouse: warehouse.name, warehouseId: String(warehouse.id), type,
    depart: department.name, departId: department.id, company: partner.name, companyId: partner.id,
    contactPerson: '', contactPhone: phone, orderCode: orderNumber,
    ...headerBody(header),
    sqdt: date,
    dirc: 0,
    ckid: Number(warehouse.id),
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
