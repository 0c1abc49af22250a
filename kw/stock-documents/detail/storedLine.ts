/*
 * Turns a line of a stored stock document into its short facts and its full details, and the
 * totals of the document into figures. The view governs all three: where only quantities are kept,
 * prices are left out, and otherwise `priceText` writes them according to `showsPrices`. The short
 * form has one pair of prices, with or without tax, while the details list both pairs where the
 * company has tax.
 */
import type { CustomFieldRow } from '@/kw/api/types'
import type { Figure, LineDetails, LineFacts } from '@/kw/documents/detail/documentDetail'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import { priceText, taxMark } from '@/kw/documents/prices'
import { type DocumentLine, type DocumentTotals, lineFields } from '@/kw/goods-lines'
import { t } from '@/kw/locale'
import { openScreen } from '@/platform/navigation'
import { type Direction, directions } from '../directions'

export function lineFacts(line: DocumentLine, view: DocumentView): LineFacts {
  const { isTaxInclusive, showsPrices } = view
  // One mark serves both prices, so unit price and total have to switch to `taxdj` and `taxzj`
  // together.
  const mark = isTaxInclusive ? '含税' : undefined
  return {
    name: line.hpmc ?? '',
    picture: line.imageUrl,
    notes: [
      ...line.shownFields ?? [],
      ...view.hasLocations && line.kws ? [`${t('库位')}${t(':')}${line.kws}`] : [],
      ...view.hasBatches && line.batchcode ? [`${t('批次')}${t(':')}${line.batchcode}`] : [],
    ],
    figures: [{ caption: view.isQuantityOnly ? '×' : '数量', value: line.msl, unit: line.jldw }],
    prices: view.isQuantityOnly ? [] : [
      { caption: '单价', value: priceText(isTaxInclusive ? line.taxdj : line.dj, showsPrices), mark },
      { caption: '总价', value: priceText(isTaxInclusive ? line.taxzj : line.zj, showsPrices), mark },
    ],
  }
}

/** `hasOwnProject`: the lines of the document belong to several projects. */
export function lineDetails(
  line: DocumentLine, direction: Direction, view: DocumentView, captions: CustomFieldRow[], hasOwnProject: boolean,
): LineDetails {
  // The four prices of the details all pass through here, so that none is written without regard
  // to `showsPrices`.
  const price = (value: unknown) => priceText(value, view.showsPrices)
  // A single number stands in the row itself. Several are shortened to the first and their count,
  // with a link: three that begin with A1 read "A1 等3个序列号". With none the row has no value.
  const serialNos = line.serialNos ?? []
  // A quantity of 0 is left blank here, while `lineFacts` hands it on as 0. The rows for tax need
  // both prices and tax, so a company that keeps quantities only never gets them, whatever
  // `hasTax` says.
  return {
    figures: [{ caption: `${directions[direction].way}数量`, value: line.msl || '', unit: line.jldw }],
    rows: [
      { caption: t('编码'), value: line.hpbm },
      { caption: t('型号'), value: line.ggxh },
      { caption: t('库位'), value: view.hasLocations && line.kws },
      ...view.isQuantityOnly ? [] : [
        { caption: t('单价'), value: price(line.dj) },
        { caption: t('总价'), value: price(line.zj) },
      ],
      ...view.isQuantityOnly || !view.hasTax ? [] : [
        { caption: t('税率'), value: `${line.taxRate ?? 0}%` },
        { caption: t('含税单价'), value: price(line.taxdj) },
        { caption: t('含税总价'), value: price(line.taxzj) },
      ],
      { caption: t('项目归属'), value: hasOwnProject && line.projectName },
      serialNos.length > 1
        ? {
            caption: t('序列号'),
            value: `${serialNos[0]} ${t('等')}${serialNos.length}${t('个序列号')}`,
            link: t('查看'),
            // Hands over the complete list, of which the row itself shows just the first number.
            open: () => showSerialNumbers(serialNos),
          }
        : { caption: t('序列号'), value: serialNos[0] },
      { caption: t('明细备注'), value: line.bz },
      ...lineFields(line, captions, direction),
    ],
  }
}

/**
 * Gives one figure where only quantities are kept, two without tax and three with it. The two
 * amounts then have the same caption, and the mark 含税 sets the last one apart.
 */
export function totalFigures(totals: DocumentTotals, view: DocumentView): Figure[] {
  return [
    { caption: '总数量', value: totals.msl },
    ...view.isQuantityOnly ? [] : [{ caption: '总金额', value: priceText(totals.zj, view.showsPrices), mark: taxMark(view, false) }],
    ...view.isQuantityOnly || !view.hasTax ? [] : [
      { caption: '总金额', value: priceText(totals.taxzj, view.showsPrices), mark: '含税' },
    ],
  ]
}

function showSerialNumbers(serialNos: string[]): void {
  openScreen('/pageB/addSerialNum/addSerialNum', {
    pageName: 'crkDetail', acceptDataFromcontactOrder: { data: serialNos },
  })
}
