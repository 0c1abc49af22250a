/*
 * Turns a row of the order list into the facts on its card, and works out which share of the order
 * has been paid. Both choose between the amount with tax and the one without: `paymentOf` asks
 * `countsTax` itself, while `orderCard` relies on its caller for `isTaxed`.
 */
import type { OrderRow } from '@/kw/api/orderDocApi'
import { companySettings } from '@/kw/company/company'
import { type CardFacts, pictureAddresses } from '@/kw/documents/list/documentList'
import { hasPrices, priceText, seesPrices, taxMark } from '@/kw/documents/prices'
import { lineCount, t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { accDiv, accMul, formatDecimal } from '@/platform/decimal'
import type { OrderKind } from '../orderKinds'
import { orderTags } from '../orderStatus'

interface Wording {
  kind: OrderKind
  dueCaption: string
  partnerCaption: string
}

export function orderCard(order: OrderRow, { kind, dueCaption, partnerCaption }: Wording, isTaxed = false): CardFacts {
  const hasAmounts = hasPrices(kind) && !companySettings().isQuantityOnly
  const partner = { caption: partnerCaption, value: order.dwname }
  // Partner and applicant change places: a requisition is headed by its applicant and has the
  // partner among the details, other orders the reverse.
  const applicant = { caption: '申请人', value: order.sqr, isUser: true }
  // A phone without a contact name is not shown. `audit` stays out at status 0 even if a
  // `checkman` is stored.
  return {
    number: order.mvdh,
    tags: orderTags(kind, order.status, order.isclose),
    subject: kind === 'ly' ? applicant : partner,
    amount: hasAmounts ? priceText(isTaxed ? order.taxhpzjz : order.zje, seesPrices(kind)) : undefined,
    amountMark: taxMark(companySettings(), isTaxed),
    rows: [
      { caption: '单据日期', value: dayOf(order.sqdt) },
      { caption: dueCaption, value: dayOf(order.reqdate) },
      { caption: '仓库', value: order.ckname },
      ...kind === 'ly' ? [
        { caption: '是否还回', value: t(order.isreturn ? '是' : '否') },
        { caption: '还回日期', value: dayOf(order.rerturntime) },
      ] : [],
    ],
    count: lineCount(order.itemcount),
    details: [
      { caption: '申请部门', value: order.depname },
      kind === 'ly' ? partner : applicant,
      { caption: '联系人', value: order.lxr && order.lxr + (order.tel ? `（${order.tel}）` : '') },
    ],
    pictures: pictureAddresses(order.imageurls),
    audit: order.checkman && order.status !== 0
      ? { remark: order.checkmsg ?? '', by: order.checkman, at: parseTime(kind === 'cg' ? order.checktime : order.modifytime) }
      : undefined,
    by: order.creater,
    at: order.createtime,
  }
}

/** Whether the tax is in the amount by which people know an order. */
export function countsTax({ taxhpzjz }: OrderRow): boolean {
  // A taxed amount of 0 or none at all gives false, and `paymentOf` then falls back on `zje`.
  return companySettings().hasTax && Boolean(taxhpzjz)
}

export interface Payment {
  isWhole: boolean
  paid: number
  /** In percent, with two places; beyond 100 when more has been paid than was due. */
  share: string
}

/** How much of an order has been paid; nothing for those who may not know, or where orders have no amounts. */
export function paymentOf(order: OrderRow, kind: OrderKind): Payment | undefined {
  if (companySettings().isQuantityOnly || !seesPrices(kind)) return undefined
  // Only a missing amount becomes an empty text; 0 stays 0, which `isWhole` needs to tell them
  // apart.
  const due = (countsTax(order) ? order.taxhpzjz : order.zje) ?? ''
  const paid = order.yfje ?? ''
  // If either amount is missing, the order is whole only when both are. Otherwise they are
  // compared as numbers, so '80.00' equals 80. With 10 paid of 80, `share` is 10 / 80 * 100,
  // '12.50'; a missing payment gives a `paid` of 0.
  return {
    isWhole: due === '' || paid === '' ? due === paid : Number(due) === Number(paid),
    paid: Number(paid),
    share: formatDecimal(accMul(accDiv(paid, due), 100), 2),
  }
}
