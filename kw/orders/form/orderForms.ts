import type { Right } from '@/kw/company/rights'
import type { FormPage } from '@/kw/forms/formFields'
import type { OrderKind } from '../orderKinds'
import type { OrderHeader } from './newOrder'

interface OrderForm {
  title: string
  /** Whose field display counts. */
  page: FormPage
  /** The kind, as the screens of its settings call it. */
  settings: { customFields: string, fields: string }
  /** In the order in which they are checked. */
  checks: (keyof OrderHeader)[]
  /** Orders without money have none. */
  payment?: { caption: string, placeholder: string, right: Right }
}

const checks: OrderForm['checks'] = [
  'project', 'wantedBy', 'warehouse', 'department', 'applicant', 'partner', 'contact', 'phone', 'remark', 'payment',
]

/** What differs between the forms, beside what `orderKinds.ts` knows of all screens of orders. */
export const orderForms: Record<OrderKind, OrderForm> = {
  cg: {
    title: '新增采购单', page: 'appcg', settings: { customFields: 'cg', fields: 'cg' }, checks,
    payment: { caption: '已付款', placeholder: '输入已付款', right: 'enterPayments' },
  },
  xs: {
    title: '新增销售单', page: 'appsale', settings: { customFields: 'sale', fields: 'xs' }, checks,
    payment: { caption: '已收款', placeholder: '输入已收款', right: 'enterReceipts' },
  },
  ly: {
    title: '领用申请', page: 'apply', settings: { customFields: 'ly', fields: 'ly' },
    checks: ['warehouse', 'project', 'wantedBy', 'department', 'applicant', 'partner', 'phone', 'returnBy', 'remark'],
  },
}
