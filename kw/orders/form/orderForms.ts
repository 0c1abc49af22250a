import type { Right } from '@/kw/company/rights'
import type { FormPage } from '@/kw/forms/formFields'

/** The orders that this form makes. */
export type OrderKind = 'cg' | 'xs'

interface OrderForm {
  title: string
  /** Code of the kind in the order itself. */
  dirc: 0 | 1 | 2
  /** Whose field display counts. */
  page: FormPage
  /** The kind, as the screens of its settings call it. */
  settings: { customFields: string, fields: string }
  partner: { kind: 'customer' | 'supplier', caption: string }
  /** The day on which the goods are wanted. */
  wantedBy: string
  payment: { caption: string, placeholder: string, right: Right }
}

/** All that differs between the forms. */
export const orderForms: Record<OrderKind, OrderForm> = {
  cg: {
    title: '新增采购单', dirc: 0, page: 'appcg', settings: { customFields: 'cg', fields: 'cg' },
    partner: { kind: 'supplier', caption: '供应商' }, wantedBy: '要求到货时间',
    payment: { caption: '已付款', placeholder: '输入已付款', right: 'enterPayments' },
  },
  xs: {
    title: '新增销售单', dirc: 1, page: 'appsale', settings: { customFields: 'sale', fields: 'xs' },
    partner: { kind: 'customer', caption: '客户' }, wantedBy: '要求发货时间',
    payment: { caption: '已收款', placeholder: '输入已收款', right: 'enterReceipts' },
  },
}
