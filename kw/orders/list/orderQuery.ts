import { customQuery, type CustomWish, type Days, noCustomWish, noDays } from '@/kw/documents/list/filterFields'
import { noChoice } from '@/kw/forms/formFields'

export const emptyFilter = {
  text: '',
  /** An order number or the code of a goods. */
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
