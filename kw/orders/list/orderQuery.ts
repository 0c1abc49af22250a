import { type OrderRow, purchase } from '@/kw/api/orderDocApi'
import { readProfile } from '@/kw/api/session'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { customQuery, type CustomWish, type Days, noCustomWish, noDays } from '@/kw/documents/list/filterFields'
import { openedDays } from '@/kw/documents/listedDay'
import { noChoice } from '@/kw/forms/formFields'
import type { Query } from '@/platform/navigation'
import { type OrderKind, orderKinds } from '../orderKinds'
import { orderLists } from './orderLists'

export const PAGE_SIZE = 20

export const emptyFilter = {
  text: '',
  /** An order number or the code of an item. */
  scanned: '',
  /** 2: the text is looked for in the orders, 1: in their goods. */
  scanType: 2 as 1 | 2,
  status: '',
  degrees: [] as string[],
  period: noChoice, warehouse: noChoice, department: noChoice,
  days: noDays, returnDays: noDays, number: '', enteredBy: noChoice, applicant: '', partner: noChoice, contact: '', phone: '', remark: '',
  custom: noCustomWish,
}

export interface OrderFilter extends Omit<typeof emptyFilter, 'days' | 'returnDays' | 'custom'> {
  days: Days
  returnDays: Days
  custom: CustomWish
}

export interface OrderCounts {
  noPassTotal: number
  cancelTotal: number
}

export function firstFilter(query: Query): OrderFilter {
  return {
    ...emptyFilter,
    status: query.number('msl') ? query.text('currentStatus') : '',
    days: openedDays(query),
    partner: query.has('dwname') ? { id: '', name: query.text('dwname') } : noChoice,
  }
}

/** `isRequisitioner`: for somebody who may only ask for goods, and sees his own orders alone. */
export async function loadOrders(
  kind: OrderKind, { query, isRequisitioner }: { query: Query, isRequisitioner: boolean },
  { page, pageSize, filter }: PageRequest<OrderFilter>,
): Promise<Page<OrderRow> & { counts?: OrderCounts }> {
  const { resData } = (await purchase({
    ...orderQuery(filter), ...ownQuery(filter, kind), dirc: orderKinds[kind].dirc, pageindex: page, pagesize: pageSize,
    ...isRequisitioner || query.has('onlyApply') ? { usercreateorder: orderLists[kind].ownOnly } : {},
    ...isRequisitioner ? { isPublic: true } : {},
  })).data
  return { ...resData, counts: resData }
}

/** The filter as the server takes it. It wants every key, also those that no filter sets. */
export function orderQuery({ custom, days, ...filter }: OrderFilter) {
  return {
    apporderstatus: filter.status,
    extendstatus: [...filter.degrees].sort(),
    complexfiled: filter.text,
    ckid: filter.warehouse.id,
    ...filter.period.id ? { ordertimetype: filter.period.id } : {},
    depname: filter.department.name,
    orderstatus: '',
    bz: filter.remark,
    sqstarttime: days.from,
    sqendtime: days.to,
    creater: filter.enteredBy.name,
    lxr: filter.contact,
    lxdh: filter.phone,
    dwname: filter.partner.name,
    orderindex: filter.number,
    sqr: filter.applicant,
    ...customQuery(custom, 'res'),
  }
}

/** What only the list of one kind can be asked for. */
function ownQuery({ scanType, scanned, returnDays }: OrderFilter, kind: OrderKind) {
  if (kind === 'cg') return { scanType, orderIndexAnHpbmComplex: scanned }
  if (kind === 'xs') return {}
  return { returnstarttime: returnDays.from, returnendtime: returnDays.to, ckidrights: readProfile().ckidrights ?? '' }
}
