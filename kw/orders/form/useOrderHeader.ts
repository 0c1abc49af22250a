import { toRef, watch } from 'vue'
import { readProfile } from '@/kw/api/session'
import { decimalLimit } from '@/kw/company/company'
import { hasRight } from '@/kw/company/rights'
import { chooseDepartment, choosePartner, choosePerson, chooseProject, chooseWarehouse } from '@/kw/forms/choices'
import type { HeaderField } from '@/kw/forms/headerFields'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { followProject, moveToWarehouse } from '@/kw/goods-lines'
import type { PartnerRow } from '@/kw/partners'
import { roundTo } from '@/platform/decimal'
import { type OrderKind, orderKinds } from '../orderKinds'
import type { NewOrder, OrderHeader } from './newOrder'
import { hintsOf, orderForms } from './orderForms'

interface Opening {
  /** The order is stored already. */
  isChange?: boolean
  /** Its goods come from a demand. */
  isFromDemand?: boolean
  /** Fetches the order that is changed or copied. */
  loadRecord?: () => Promise<void>
}

const CHECKS_OF_CHANGES: (keyof OrderHeader)[] = [
  'warehouse', 'department', 'partner', 'wantedBy', 'applicant', 'contact', 'phone', 'remark',
]
const CHECKS_OF_CONVERSIONS: (keyof OrderHeader)[] = [
  'warehouse', 'department', 'applicant', 'wantedBy', 'project', 'remark', 'partner', 'contact', 'phone',
]

/** The header of an order that is being entered. */
export function useOrderHeader(kind: OrderKind, order: NewOrder, { isChange, isFromDemand, loadRecord }: Opening) {
  const { checks, payment } = orderForms[kind]
  const isRequisition = kind === 'ly'
  const { partner, dueCaption } = orderKinds[kind]
  const header = toRef(order, 'header')

  watch(() => header.value.warehouse, ({ id: ckid }) => {
    void moveToWarehouse(toRef(order, 'lines'), ckid, kind, () => header.value.warehouse.id)
  })
  followProject(toRef(order, 'lines'), () => header.value.project)

  watch(() => header.value.isLent, (isLent) => {
    if (!isLent) Object.assign(header.value, { returnBy: '', remindOn: '' })
  })

  function takeContact(chosen?: PartnerRow): void {
    header.value.contact = chosen?.lxr ?? ''
    header.value.phone = chosen?.tel ?? ''
  }

  return useHeaderForm(header, {
    page: kind,
    loadRecord,
    hints: hintsOf(kind, isChange),
    fields: () => [
      { field: 'date', caption: '单据日期', control: 'date', isMain: true, max: new Date() },
      {
        field: 'number', caption: '订单号', control: 'text', isClearable: isChange,
        ...isChange ? { placeholder: '不输入则自动编号' } : { placeholder: '不填则自动编号', canScan: true },
      },
      {
        field: 'partner', column: 'dwName', control: 'name', isMain: !isRequisition, emptyId: '',
        needsRecord: isRequisition || isChange,
        whenMissing: isRequisition && !isChange ? `${partner.longCaption}不能为空` : undefined,
        choose: () => choosePartner(partner.kind, takeContact),
      },
      {
        field: 'warehouse', column: 'ckid', control: 'choice', isMain: true, invitation: '请选择仓库',
        choose: () => chooseWarehouse(),
      },
      {
        field: 'wantedBy', column: 'ReqDate', caption: dueCaption, control: 'date', isMain: true, isClearable: true,
        isShown: isChange && isFromDemand ? false : undefined,
      },
      ...isRequisition && !isChange ? lendingFields(header.value) : [],
      { field: 'department', column: 'depName', control: 'choice', choose: chooseDepartment },
      {
        field: 'applicant', column: 'sqr', control: 'text', isClearable: isChange,
        choose: async () => {
          const person = await choosePerson()
          if (person) header.value.chosenApplicant = person
          return person?.name
        },
      },
      {
        field: 'contact', column: 'lxr', caption: isChange ? '收货人' : undefined, whenMissing: '联系人不能为空', control: 'text',
        isClearable: isChange,
      },
      { field: 'phone', column: 'tel', control: 'tel', isClearable: isChange },
      {
        field: 'project', column: 'projectid', control: 'choice', choose: () => chooseProject(),
        isShown: Boolean(readProfile().isprojectmanagement),
        isLenient: isChange,
      },
      { field: 'remark', column: 'bz', control: 'text' },
      ...payment && !isChange && !isFromDemand ? [{
        field: 'payment', column: 'yfje', control: 'number', placeholder: payment.placeholder,
        isShown: hasRight(payment.right) ? undefined : false,
        settle: (text: string) => text && String(roundTo(text, decimalLimit(2).zj)),
      } as const] : [],
    ],
    checkOrder: isChange ? CHECKS_OF_CHANGES : isFromDemand ? CHECKS_OF_CONVERSIONS : checks,
  })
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
