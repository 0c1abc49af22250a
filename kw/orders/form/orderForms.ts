/*
 * Holds what the form of each kind of order has of its own: title, order of checks, and the
 * wording and right for the payment. `hintsOf` adds the placeholders by field name.
 */
import type { Right } from '@/kw/company/rights'
import { type OrderKind, orderKinds } from '../orderKinds'
import type { OrderHeader } from './newOrder'

interface OrderForm {
  title: string
  /** In the order in which they are checked. */
  checks: (keyof OrderHeader)[]
  /** Orders without money have none. */
  payment?: { placeholder: string, right: Right }
}

/**
 * Purchases and sales share this one array, so a change here reaches both. Requisitions have their
 * own, with `returnBy` but without `contact` and `payment`.
 */
const checks: OrderForm['checks'] = [
  'project', 'wantedBy', 'warehouse', 'department', 'applicant', 'partner', 'contact', 'phone', 'remark', 'payment',
]

/** What differs between the forms, beside what `orderKinds.ts` knows of all screens of orders. */
export const orderForms: Record<OrderKind, OrderForm> = {
  cg: {
    title: '新增采购单', checks,
    payment: { placeholder: '输入已付款', right: 'enterPayments' },
  },
  xs: {
    title: '新增销售单', checks,
    payment: { placeholder: '输入已收款', right: 'enterReceipts' },
  },
  ly: {
    title: '领用申请',
    checks: ['warehouse', 'project', 'wantedBy', 'department', 'applicant', 'partner', 'phone', 'returnBy', 'remark'],
  },
}

/**
 * Fields without a hint give undefined, hence the partial record. For a stored order the kind only
 * changes the caption of the partner.
 */
export function hintsOf(kind: OrderKind, isChange = false): Partial<Record<string, string>> {
  const partner = orderKinds[kind].partner.caption
  if (isChange) {
    return {
      partner: `请输入或选择${partner}`, applicant: '请输入或选择申请人', contact: '请输入联系人', phone: '请输入联系电话', remark: '请输入备注',
    }
  }
  // Only requisitions get a hint for the warehouse.
  return {
    partner: `输入${partner}`, applicant: '选择申请人', contact: '输入联系人', phone: '输入联系电话',
    ...kind === 'ly'
      ? { warehouse: '选择仓库', department: '选择申请部门', remark: '输入备注' }
      : { department: '请选择申请部门', remark: '请输入备注' },
  }
}
