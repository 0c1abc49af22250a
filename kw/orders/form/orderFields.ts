import { readProfile } from '@/kw/api/session'
import { companySettings, decimalLimit } from '@/kw/company/company'
import { hasRight, type Right } from '@/kw/company/rights'
import { chooseDepartment, choosePartner, choosePerson, chooseProject, chooseWarehouse } from '@/kw/forms/choices'
import type { ColumnOf } from '@/kw/forms/formPages'
import type { HeaderField } from '@/kw/forms/headerFields'
import { roundTo } from '@/platform/decimal'
import { type OrderKind, orderKinds } from '../orderKinds'
import type { OrderHeader } from './newOrder'

type Field = HeaderField<OrderHeader, ColumnOf<OrderKind>>

export function newOrderFields(kind: OrderKind, header: OrderHeader): Field[] {
  const { date, partner, warehouse, wantedBy, department, applicant, contact, phone, project, remark } = commonFields(kind, header)
  const isRequisition = kind === 'ly'
  return [
    date,
    { field: 'number', caption: '订单号', control: 'text', placeholder: '不填则自动编号', canScan: true },
    {
      ...partner, placeholder: `输入${orderKinds[kind].partner.caption}`, needsRecord: isRequisition,
      whenMissing: isRequisition ? '客户名称不能为空' : undefined,
    },
    { ...warehouse, placeholder: '选择仓库' },
    wantedBy,
    ...isRequisition ? lendingFields(header) : [],
    { ...department, placeholder: '选择申请部门' },
    { ...applicant, placeholder: '选择申请人' },
    { ...contact, placeholder: '输入联系人' },
    { ...phone, placeholder: '输入联系电话' },
    project,
    { ...remark, placeholder: '输入备注' },
  ]
}

export function changedOrderFields(kind: OrderKind, header: OrderHeader): Field[] {
  const { date, partner, warehouse, wantedBy, department, applicant, contact, phone, project, remark } = commonFields(kind, header)
  return [
    date,
    { field: 'number', caption: '订单号', control: 'text', placeholder: '不输入则自动编号', isClearable: true },
    { ...partner, placeholder: `请输入或选择${orderKinds[kind].partner.caption}`, needsRecord: true },
    warehouse,
    wantedBy,
    department,
    { ...applicant, placeholder: '请输入或选择申请人', isClearable: true },
    { ...contact, caption: '收货人', placeholder: '请输入联系人', whenMissing: '联系人不能为空', isClearable: true },
    { ...phone, placeholder: '请输入联系电话', isClearable: true },
    { ...project, isLenient: true },
    { ...remark, placeholder: '请输入备注' },
  ]
}

/** What has been paid or received already. Requisitions have no money, nor have companies that count quantities only. */
export function paymentField(kind: OrderKind): Field[] {
  if (kind === 'ly' || companySettings().isQuantityOnly) return []
  const [placeholder, right]: [string, Right] = kind === 'cg' ? ['输入已付款', 'enterPayments'] : ['输入已收款', 'enterReceipts']
  return [{
    field: 'payment', column: 'yfje', control: 'number', placeholder, isShown: hasRight(right) ? undefined : false,
    settle: (text) => text && String(roundTo(text, decimalLimit(2).zj)),
  }]
}

function commonFields(kind: OrderKind, header: OrderHeader) {
  const { partner, dueCaption } = orderKinds[kind]
  return {
    date: { field: 'date', caption: '单据日期', control: 'date', placeholder: '选择单据日期', isMain: true, max: new Date() },
    partner: {
      field: 'partner', column: 'dwName', control: 'name', isMain: kind !== 'ly', emptyId: '',
      choose: () => choosePartner(partner.kind, (chosen) => {
        Object.assign(header, { contact: chosen?.lxr ?? '', phone: chosen?.tel ?? '' })
      }),
    },
    warehouse: {
      field: 'warehouse', column: 'ckid', control: 'choice', isMain: true, invitation: '请选择仓库', choose: () => chooseWarehouse(),
    },
    wantedBy: { field: 'wantedBy', column: 'ReqDate', caption: dueCaption, control: 'date', isMain: true, isClearable: true },
    department: { field: 'department', column: 'depName', control: 'choice', choose: chooseDepartment },
    applicant: {
      field: 'applicant', column: 'sqr', control: 'text',
      choose: async () => {
        const person = await choosePerson()
        if (person) header.chosenApplicant = person
        return person?.name
      },
    },
    contact: { field: 'contact', column: 'lxr', control: 'text' },
    phone: { field: 'phone', column: 'tel', control: 'tel' },
    project: {
      field: 'project', column: 'projectid', control: 'choice', choose: () => chooseProject(),
      isShown: Boolean(readProfile().isprojectmanagement),
    },
    remark: { field: 'remark', column: 'bz', control: 'text' },
  } as const satisfies Record<string, Field>
}

/** Goods that are only lent come back, and somebody is reminded of it. */
function lendingFields({ isLent }: OrderHeader): HeaderField<OrderHeader, never>[] {
  return [
    {
      field: 'isLent', caption: '是否还回', control: 'chips', isMain: true,
      options: [{ value: true, text: '是' }, { value: false, text: '否' }],
    },
    { field: 'returnBy', caption: '还回时间', control: 'date', isShown: isLent, isRequired: true, isClearable: true },
    { field: 'remindOn', caption: '到期提醒时间', control: 'date', isShown: isLent, isMain: true, isClearable: true },
  ]
}
