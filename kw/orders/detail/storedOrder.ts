/*
 * Turns an order, its lines and its totals into captioned figures and rows for display. A Subject
 * goes along to each function: its view decides whether amounts appear and whether they include
 * tax, its kind picks captions and form pages. Requisitions, kind ly, differ throughout, as they
 * alone mark what is open and tell of a return. Lines and totals share one calculation of
 * progress, so both are marked by the same rule. Nothing is kept between calls.
 */
import type { OrderSummary, OrderTotals, StoredOrderLine } from '@/kw/api/orderDocApi'
import type { CustomFieldRow } from '@/kw/api/types'
import type { Fact, Figure, HeaderFacts, LineDetails, LineFacts } from '@/kw/documents/detail/documentDetail'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import { customFacts, goodsNotes } from '@/kw/documents/detail/storedFacts'
import { kinds } from '@/kw/documents/kinds'
import { priceText, taxMark } from '@/kw/documents/prices'
import { customValues } from '@/kw/forms/customFields'
import { formPages } from '@/kw/forms/formPages'
import { joined, t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { accAdd } from '@/platform/decimal'
import { openScreen } from '@/platform/navigation'
import { type OrderKind, orderKinds } from '../orderKinds'
import { orderTags } from '../orderStatus'

/** What an order is read as. The order itself may still be on its way. */
export interface Subject {
  kind: OrderKind
  view: DocumentView
  captions: CustomFieldRow[]
  order: OrderSummary | undefined
}

/**
 * The order comes as an argument of its own because it must be there, while the subject's may be
 * undefined. A projectid of -1 stands for several projects, and then projectname isn't read. A
 * requisition names its applicant in the place further up and has no contact.
 */
export function headerFacts(order: OrderSummary & { isclose: boolean }, { kind, view, captions }: Subject): HeaderFacts {
  const { partner, dueCaption } = orderKinds[kind]
  // Gives a list of one figure or none, ready to be spread. Null, 0 and what is no number leave
  // the figure out, so an order with nothing paid has no 已付金额.
  const amount = (caption: string, value: unknown) =>
    Number(value) && !view.isQuantityOnly ? [{ caption, value: priceText(value, view.showsPrices) }] : []
  // A zje of 0 or null counts as an order without tax: the total is then taken from zje, and
  // amount leaves it out even if taxhpzjz holds something.
  const hasTax = view.hasTax && Number(order.zje) !== 0
  const isRequisition = kind === 'ly'
  const applicant: Fact = { caption: t('申请人'), value: order.sqr, isUser: true }
  return {
    number: order.orderIndex,
    caption: '订单号',
    tags: orderTags(kind, order.status, order.isclose),
    figures: [
      ...hasTax ? amount(joined(t('总金额'), `(${t('含税')})`), order.taxhpzjz) : amount('总金额', order.zje),
      ...amount('已付金额', order.yfje),
      ...amount('剩余金额', order.syje),
    ],
    by: order.Creater,
    at: order.CreateTime,
    verb: '创建',
    rows: [
      { caption: t('单据日期'), value: dayOf(order.sqdt) },
      { caption: t(dueCaption), value: dayOf(order.ReqDate) },
      { caption: t(partner.longCaption), value: order.dwName },
      ...isRequisition ? [applicant] : [],
      { caption: t('归属项目'), value: view.hasProjects && (order.projectid === -1 ? '多个项目' : order.projectname) },
      ...isRequisition ? [] : [{ caption: t('联系人'), value: order.lxr, isUser: true }],
      { caption: t('联系电话'), value: order.tel },
      { caption: t('仓库'), value: order.ckmc },
      { caption: t('申请部门'), value: order.depName },
      ...isRequisition ? [
        { caption: t('是否还回'), value: t(order.isreturn ? '是' : '否') },
        { caption: t('要求还回时间'), value: dayOf(order.returntime) },
        { caption: t('到期提醒时间'), value: dayOf(order.expirewarntime) },
      ] : [applicant, ...hasTax ? amount(t('不含税金额'), order.zje) : []],
      { caption: t('备注'), value: order.bz },
      ...customFacts(captions, formPages[kind].header, order),
    ],
  }
}

/**
 * A quantity may be missing or null; progress counts both as 0.
 */
type Quantity = number | null | undefined

/** How much has been carried out; what was handed out on requisition may have to come back. */
function progress(
  { kind, order }: Subject, caption: string, quantities: [Quantity, Quantity, Quantity, Quantity],
): Figure[] {
  // While the order is still on its way, order?.isreturn is undefined and both figures of the
  // return are left out.
  const isRequisition = kind === 'ly'
  // The place in the tuple gives each quantity its meaning, so callers must keep this order. The
  // marks test for inequality: 4 handed out of 5 is marked, and so is 6 of 5.
  const [ordered, done, returned, toReturn] = quantities.map((quantity) => Number(quantity ?? 0))
  return [
    { caption, value: done, isBad: isRequisition && done !== ordered },
    ...isRequisition && order?.isreturn ? [
      { caption: '已还回', value: returned, isBad: returned !== toReturn },
      { caption: '需还回', value: toReturn },
    ] : [],
  ]
}

/**
 * A line tells what is done in zxsl for each kind, unlike the totals, where a requisition has
 * sumlysml.
 */
function lineProgress(line: StoredOrderLine, subject: Subject, caption: string): Figure[] {
  return progress(subject, caption, [line.sl, line.zxsl, line.returnnum, line.needreturnnum])
}

/**
 * Unit price and total switch together between the fields with tax and those without, so the two
 * never mix. A view of quantities only gets no prices, and done.total as its caption.
 */
export function lineFacts(line: StoredOrderLine, subject: Subject): LineFacts {
  const { kind, view } = subject
  const { isTaxInclusive, isQuantityOnly, showsPrices } = view
  const { ordered, done } = orderKinds[kind]
  const mark = isTaxInclusive ? '含税' : undefined
  return {
    name: line.hpmc ?? '',
    picture: line.ImageURL ?? undefined,
    notes: goodsNotes(line, 'hpdres'),
    figures: [
      { caption: ordered.line, value: line.sl ?? 0, unit: line.JLDW ?? undefined },
      ...lineProgress(line, subject, isQuantityOnly ? done.total : done.line),
    ],
    prices: isQuantityOnly ? [] : [
      { caption: '单价', value: priceText(isTaxInclusive ? line.taxdj : line.dj, showsPrices), mark },
      { caption: '总价', value: priceText(isTaxInclusive ? line.taxzj : line.zj, showsPrices), mark },
    ],
  }
}

/**
 * Unlike lineFacts, this gives prices without tax and, where the view has tax, those with it too,
 * whatever isTaxInclusive says. The line's project is told only if the order has several, so
 * without an order its value is false.
 */
export function lineDetails(line: StoredOrderLine, subject: Subject): LineDetails {
  const { kind, view, captions, order } = subject
  const price = (value: unknown) => priceText(value, view.showsPrices)
  return {
    figures: [
      { caption: orderKinds[kind].ordered.sheet, value: line.sl ?? 0, unit: line.JLDW ?? undefined },
      ...kind === 'ly' ? lineProgress(line, subject, '已领数量') : [],
    ],
    rows: [
      { caption: t('编码'), value: line.hpbm },
      { caption: t('型号'), value: line.ggxh },
      ...view.isQuantityOnly ? [] : [
        { caption: t('单价'), value: price(line.dj) },
        { caption: t('总价'), value: price(line.zj) },
      ],
      ...view.isQuantityOnly || !view.hasTax ? [] : [
        { caption: t('税率'), value: `${line.taxrate ?? 0}%` },
        { caption: t('含税单价'), value: price(line.taxdj) },
        { caption: t('含税总价'), value: price(line.taxzj) },
      ],
      { caption: t('项目归属'), value: order?.projectid === -1 && line.projectname },
      { caption: t('明细备注'), value: line.notes },
      ...(line.requireInfo ?? []).map(({ id, requireno }) => ({
        caption: t('关联需求单'), value: requireno,
        // Where the link tells no prices of the order, it tells none of what was wanted either.
        open: () => openScreen(kinds.cgxq.detail, {
          mid: id, ...view.isShared && { isShowJe: view.showsPrices, isOnlyManageMsl: view.isQuantityOnly || !view.showsPrices },
        }),
      })),
      ...customValues(captions, formPages[kind].lines, line, { 文本型: 'res', 数字型: 'resf' }),
    ],
  }
}

export function totalFigures(totals: OrderTotals, lines: readonly StoredOrderLine[], subject: Subject): Figure[] {
  const { kind, view } = subject
  const { ordered, done } = orderKinds[kind]
  // The amount with tax is summed from the lines, 11.3 and 22.6 giving 33.9, so the caller has to
  // pass all of them; with none it is 0. Without tax, sumzj is taken and the lines aren't read.
  const amount = view.isTaxInclusive ? lines.reduce((sum, { taxzj }) => accAdd(sum, taxzj), 0) : Number(totals.sumzj ?? 0)
  return [
    { caption: ordered.total, value: Number(totals.summsl ?? 0) },
    ...progress(subject, done.total, [
      totals.summsl, kind === 'ly' ? totals.sumlysml : totals.sumzxsl, totals.sumrtmsl, totals.sumneedrtmsl,
    ]),
    ...view.isQuantityOnly ? [] : [{
      caption: '总金额', value: priceText(amount, view.showsPrices), mark: taxMark(view, view.isTaxInclusive),
      switchesTax: view.hasTax,
    }],
  ]
}
