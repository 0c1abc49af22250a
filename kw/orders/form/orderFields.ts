/*
 * Describes the header of an order as a list of fields, whose wording, rules and choices depend on
 * the kind of order. `orderFields` builds the list for a new order and, for a stored one, lays the
 * differences from `inChange` over it. `paymentField` stands apart because `useOrderHeader` adds
 * it only to new orders that don't come from a demand. Some entries read the header for what they
 * show, and some write to it when a choice is made, so the list has to be built from the current
 * header.
 */
import type { PartnerRow } from '@/kw/api/goodsApi'
import { readProfile } from '@/kw/api/session'
import { companySettings, decimalLimit } from '@/kw/company/company'
import { hasRight, type Right } from '@/kw/company/rights'
import { chooseDepartment, choosePartner, choosePerson, chooseProject, chooseWarehouse } from '@/kw/forms/choices'
import type { ColumnOf } from '@/kw/forms/formPages'
import type { HeaderField } from '@/kw/forms/headerFields'
import type { useCompanions } from '@/kw/forms/useCompanions'
import { roundTo } from '@/platform/decimal'
import { type OrderKind, orderKinds } from '../orderKinds'
import type { OrderHeader } from './newOrder'

type Field = HeaderField<OrderHeader, ColumnOf<OrderKind>>

interface Opening {
  /** The order is stored already. */
  isChange?: boolean
  /** What the order takes over from its partner. */
  ofPartner: ReturnType<typeof useCompanions>
}

/** The header of an order from top to bottom. */
export function orderFields(kind: OrderKind, header: OrderHeader, { isChange = false, ofPartner }: Opening): Field[] {
  const { partner, dueCaption } = orderKinds[kind]
  const isRequisition = kind === 'ly'
  const fields: Field[] = [
    { field: 'date', caption: '单据日期', control: 'date', placeholder: '选择单据日期', isMain: true, max: 'today' },
    { field: 'number', caption: '订单号', control: 'text', placeholder: '不填则自动编号', canScan: true },
    {
      field: 'partner', column: 'dwName', control: 'name', placeholder: `输入${partner.caption}`, isMain: !isRequisition, emptyId: '',
      // The contact and the phone of the chosen partner go to `ofPartner`, the same object whose
      // `follow` is handed to the field below.
      choose: () => choosePartner(partner.kind, (chosen) => ofPartner.bring(broughtBy(chosen))),
      follow: ofPartner.follow,
      needsRecord: isRequisition, whenMissing: isRequisition ? '客户名称不能为空' : undefined,
    },
    {
      field: 'warehouse', column: 'ckid', control: 'choice', placeholder: '选择仓库', isMain: true, invitation: '请选择仓库',
      choose: () => chooseWarehouse(header.warehouse),
    },
    { field: 'wantedBy', column: 'ReqDate', caption: dueCaption, control: 'date', isMain: true, isClearable: true },
    ...isRequisition && !isChange ? lendingFields(header) : [],
    { field: 'department', column: 'depName', control: 'choice', placeholder: '选择申请部门', choose: chooseDepartment },
    {
      field: 'applicant', column: 'sqr', control: 'text', placeholder: '选择申请人',
      choose: async () => {
        const person = await choosePerson()
        // The person is kept beside the name because `convertedBody` sends the id only while
        // `applicant` still equals the chosen name; a name typed over it sends an empty id. If
        // nobody is chosen, the former person stays.
        if (person) header.chosenApplicant = person
        return person?.name
      },
    },
    { field: 'contact', column: 'lxr', control: 'text', placeholder: '输入联系人' },
    { field: 'phone', column: 'tel', control: 'tel', placeholder: '输入联系电话' },
    {
      field: 'project', column: 'projectid', control: 'choice', choose: chooseProject,
      isShown: Boolean(readProfile().isprojectmanagement),
    },
    { field: 'remark', column: 'bz', control: 'text', placeholder: '输入备注' },
  ]
  const changes = isChange ? inChange(kind) : {}
  // The later spread wins, even with undefined: `warehouse: { placeholder: undefined }` removes
  // '选择仓库'. A field that `changes` doesn't name stays as it is, since spreading undefined adds
  // nothing.
  return fields.map((field) => ({ ...field, ...changes[field.field] }))
}

/** What an order takes over from its partner. */
export function broughtBy(partner: PartnerRow | undefined) {
  // Both texts are there in every case, empty where the partner or its entry is missing: a row
  // with only a `tel` of '123' gives an empty contact and the phone '123'. `useOrderHeader` sends
  // the partner of a loaded order through here too, so `ofPartner` gets the same shape from both
  // sides.
  return { contact: partner?.lxr ?? '', phone: partner?.tel ?? '' }
}

interface InChange {
  caption?: string
  placeholder?: string
  whenMissing?: string
  canScan?: boolean
  isClearable?: boolean
  needsRecord?: boolean
  isLenient?: boolean
}

/** What the form of a stored order says in other words, or takes otherwise. */
function inChange(kind: OrderKind): Partial<Record<keyof OrderHeader, InChange>> {
  // Keys with undefined have an effect here. For a requisition, `whenMissing: undefined` takes
  // away the message '客户名称不能为空' that `orderFields` gave the partner, while `needsRecord` now holds
  // for purchases and sales as well. The contact goes the other way and gains a message that a new
  // order doesn't have.
  return {
    number: { placeholder: '不输入则自动编号', canScan: false, isClearable: true },
    partner: { placeholder: `请输入或选择${orderKinds[kind].partner.caption}`, needsRecord: true, whenMissing: undefined },
    warehouse: { placeholder: undefined },
    department: { placeholder: undefined },
    applicant: { placeholder: '请输入或选择申请人', isClearable: true },
    contact: { caption: '收货人', placeholder: '请输入联系人', whenMissing: '联系人不能为空', isClearable: true },
    phone: { placeholder: '请输入联系电话', isClearable: true },
    project: { isLenient: true },
    remark: { placeholder: '请输入备注' },
  }
}

/** What has been paid or received already. Requisitions have no money, nor have companies that count quantities only. */
export function paymentField(kind: OrderKind): Field[] {
  // An empty list rather than a hidden field, which the caller can spread without a check.
  if (kind === 'ly' || companySettings().isQuantityOnly) return []
  // Requisitions have left by now, so whatever is not 'cg' is a sale.
  const [placeholder, right]: [string, Right] = kind === 'cg' ? ['输入已付款', 'enterPayments'] : ['输入已收款', 'enterReceipts']
  return [{
    field: 'payment', column: 'yfje', control: 'number', placeholder, isShown: hasRight(right) ? undefined : false,
    // An empty text is handed back untouched, so that no payment entered doesn't become a number.
    // Anything else is rounded to the places that `decimalLimit(2).zj` gives.
    settle: (text) => text && String(roundTo(text, decimalLimit(2).zj)),
  }]
}

/** Goods that are only lent come back, and somebody is reminded of it. */
function lendingFields({ isLent }: OrderHeader): HeaderField<OrderHeader, never>[] {
  // The two days show only while `isLent` holds. When it is switched off, `useOrderHeader` empties
  // both, so no hidden day is sent along.
  return [
    {
      field: 'isLent', caption: '是否还回', control: 'chips', isMain: true,
      options: [{ value: true, text: '是' }, { value: false, text: '否' }],
    },
    { field: 'returnBy', caption: '还回时间', control: 'date', isShown: isLent, isRequired: true, isClearable: true },
    { field: 'remindOn', caption: '到期提醒时间', control: 'date', isShown: isLent, isMain: true, isClearable: true },
  ]
}
