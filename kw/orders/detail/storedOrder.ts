import type { OrderSummary, OrderTotals, StoredOrderLine } from '@/kw/api/orderDocApi'
import type { CustomFieldRow } from '@/kw/api/types'
import type { Figure, HeaderFacts, LineDetails, LineFacts } from '@/kw/documents/detail/documentDetail'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import { kinds } from '@/kw/documents/kinds'
import { priceText } from '@/kw/documents/prices'
import { customValues } from '@/kw/forms/customFields'
import { t } from '@/kw/locale'
import { type OrderKind, orderKinds } from '@/kw/orders/orderKinds'
import { orderTags } from '@/kw/orders/orderStatus'
import { dayOf } from '@/platform/dates'
import { accAdd } from '@/platform/decimal'
import { openScreen } from '@/platform/navigation'

export function headerFacts(
  order: OrderSummary & { isclose: boolean }, kind: OrderKind, view: DocumentView, captions: CustomFieldRow[],
): HeaderFacts {
  const { partner, dueCaption } = orderKinds[kind]
  const amount = (caption: string, value: unknown) =>
    Number(value) && !view.isQuantityOnly ? [{ caption, value: priceText(value, view.showsPrices) }] : []
  const hasTax = view.hasTax && Number(order.zje) !== 0
  return {
    number: order.orderIndex,
    tags: orderTags(order.status, order.isclose),
    figures: [
      ...hasTax ? amount(`${t('总金额')}(${t('含税')})`, order.taxhpzjz) : amount('总金额', order.zje),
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
      { caption: t('归属项目'), value: view.hasProjects && (order.projectid === -1 ? '多个项目' : order.projectname) },
      { caption: t('联系人'), value: order.lxr, isUser: true },
      { caption: t('联系电话'), value: order.tel },
      { caption: t('仓库'), value: order.ckmc },
      { caption: t('申请部门'), value: order.depName },
      { caption: t('申请人'), value: order.sqr, isUser: true },
      ...hasTax ? amount(t('总金额'), order.zje) : [],
      { caption: t('备注'), value: order.bz },
      ...customValues(captions, kinds[kind].customFields.header, order, { 文本型: 'res', 数字型: 'resf', 日期型: 'resd' })
        .map(({ key, caption, value }) => ({ caption, value: key.startsWith('resd') ? dayOf(value) : value })),
    ],
  }
}

export function lineFacts(line: StoredOrderLine, kind: OrderKind, view: DocumentView): LineFacts {
  const { isTaxInclusive, isQuantityOnly, showsPrices } = view
  const mark = isTaxInclusive ? '含税' : undefined
  return {
    name: line.hpmc ?? '',
    picture: line.ImageURL ?? undefined,
    notes: [1, 2, 3].flatMap((place) => {
      const caption = line[`hpdres${place}Name`]
      return caption ? [`${String(caption)}: ${String(line[`hpdres${place}`] ?? '')}`] : []
    }),
    figures: [
      { caption: '订单数量', value: line.sl ?? 0, unit: line.JLDW ?? undefined },
      { caption: isQuantityOnly ? orderKinds[kind].doneTotalCaption : orderKinds[kind].doneCaption, value: line.zxsl ?? 0 },
    ],
    prices: isQuantityOnly ? [] : [
      { caption: '单价', value: priceText(isTaxInclusive ? line.taxdj : line.dj, showsPrices), mark },
      { caption: '总价', value: priceText(isTaxInclusive ? line.taxzj : line.zj, showsPrices), mark },
    ],
  }
}

/** `hasOwnProject`: the lines of the order belong to several projects. */
export function lineDetails(
  line: StoredOrderLine, kind: OrderKind, view: DocumentView, captions: CustomFieldRow[], hasOwnProject: boolean,
): LineDetails {
  const price = (value: unknown) => priceText(value, view.showsPrices)
  return {
    figures: [{ caption: '数量', value: line.sl ?? 0, unit: line.JLDW ?? undefined }],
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
      { caption: t('项目归属'), value: hasOwnProject && line.projectname },
      { caption: t('明细备注'), value: line.notes },
      ...(line.requireInfo ?? []).map(({ id, requireno }) => ({
        caption: t('关联需求单'), value: requireno, open: () => openScreen(kinds.cgxq.detail, { mid: id }),
      })),
      ...customValues(captions, kinds[kind].customFields.line, line, { 文本型: 'res', 数字型: 'resf' }),
    ],
  }
}

export function totalFigures(
  { summsl, sumzxsl, sumzj }: OrderTotals, lines: readonly StoredOrderLine[], kind: OrderKind, view: DocumentView,
): Figure[] {
  const amount = view.isTaxInclusive ? lines.reduce((sum, { taxzj }) => accAdd(sum, taxzj), 0) : Number(sumzj ?? 0)
  return [
    { caption: '总数量', value: Number(summsl ?? 0) },
    { caption: orderKinds[kind].doneTotalCaption, value: Number(sumzxsl ?? 0) },
    ...view.isQuantityOnly ? [] : [{
      caption: '总金额', value: priceText(amount, view.showsPrices), mark: view.isTaxInclusive ? '含税' : undefined,
    }],
  ]
}

/** The search of the lines takes a text as it was typed. */
export function mentions({ hpbm, hpmc, ggxh }: StoredOrderLine, text: string): boolean {
  return !text.trim() || [hpbm, hpmc, ggxh].some((field) => field?.includes(text))
}
