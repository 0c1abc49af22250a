/*
 * Turns a stored transfer between warehouses into what its detail shows: header, totals, lines,
 * progress and records. The status runs through much of it: amounts count as estimates until it is
 * 1, and `progress` derives the state of each step from it. `view` settles whether amounts appear
 * at all and whether they are readable. Quantities and readable amounts get their decimal places
 * in `places`, from the company's settings.
 */
import type { LocationShare, StoredTransfer, TransferDetailLine, TransferTotals } from '@/kw/api/transferApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { decimalLimit } from '@/kw/company/company'
import type { Figure, HeaderFacts, LineDetails, LineFacts } from '@/kw/documents/detail/documentDetail'
import type { DocumentView } from '@/kw/documents/detail/documentView'
import { goodsNotes } from '@/kw/documents/detail/storedFacts'
import { priceText } from '@/kw/documents/prices'
import { customValues } from '@/kw/forms/customFields'
import { t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { formatDecimal } from '@/platform/decimal'
import { transferTag, type TransferSteps } from '../transferSteps'

/**
 * Given the figures of `totalFigures`, the header shows the quantity alone before status 1,
 * because the amount carries a mark until then. At status 1 it shows both.
 */
export function headerFacts(transfer: StoredTransfer, steps: TransferSteps, figures: Figure[], captions: CustomFieldRow[]): HeaderFacts {
  return {
    number: transfer.mvdh,
    tags: [transferTag(transfer.status, steps)],
    // An estimate stands where it can be marked as one.
    figures: figures.filter(({ mark }) => !mark),
    by: transfer.creatMan,
    at: transfer.createTime,
    rows: [
      { caption: t('单据日期'), value: dayOf(transfer.mvdt) },
      { caption: t('调出仓库'), value: transfer.transmOutCkName },
      { caption: t('调入仓库'), value: transfer.transmInCkName },
      { caption: t('经办人'), value: transfer.jbr, isUser: true },
      { caption: t('录入人'), value: transfer.creatMan, isUser: true },
      ...customValues(captions, 'db', transfer, { 文本型: 'res' }),
      { caption: t('备注'), value: transfer.note },
    ],
  }
}

/** What it costs is an estimate until the goods have arrived. */
export function totalFigures(totals: TransferTotals | null | undefined, status: number, view: DocumentView): Figure[] {
  // Missing totals give a quantity of '0'. With `isQuantityOnly` there is no entry for the amount,
  // whereas hidden prices keep the entry and mask its value.
  return [
    { caption: '总数量', value: places(totals?.summsl, 'msl') },
    ...view.isQuantityOnly ? [] : [{ caption: '总金额', value: price(totals?.sumzj, 'zj', view), mark: estimate(status) }],
  ]
}

export function lineFacts(
  line: TransferDetailLine, status: number, view: DocumentView, showPlaces: (title: string, places: LocationShare[]) => void,
): LineFacts {
  // Gives a list of one note or of none, ready to be spread. The text decides whether there is a
  // note; missing shares still open, as an empty list.
  const side = (caption: string, text: string | undefined, shares: LocationShare[] | null | undefined) =>
    text ? [{ text: `${t(caption)}${t(':')}${text}`, open: () => showPlaces(t(`${caption}库位`), shares ?? []) }] : []
  return {
    name: line.hpmc,
    picture: line.imageURL,
    thumbnail: line.compressImageURL,
    notes: [
      ...goodsNotes(line),
      ...side('调入', line.inkws, line.rkKwInfos),
      ...side('调出', line.outkws, line.ckKwinfos),
      ...view.hasBatches && line.batchcode ? [`${t('批次')}${t(':')}${line.batchcode}`] : [],
    ],
    figures: [{ caption: view.isQuantityOnly ? '×' : '数量', value: places(line.msl, 'msl'), unit: line.jldw }],
    prices: view.isQuantityOnly ? [] : [
      { caption: '单价', value: price(line.dj, 'dj', view), mark: estimate(status) },
      { caption: '总价', value: price(line.zj, 'zj', view), mark: estimate(status) },
    ],
  }
}

/**
 * Prices carry no estimate mark here, unlike in `lineFacts`. Without locations in the view their
 * two rows remain with the value false, while the price rows are left out altogether when only
 * quantities count.
 */
export function lineDetails(line: TransferDetailLine, view: DocumentView, captions: CustomFieldRow[]): LineDetails {
  return {
    figures: [{ caption: '调拨数量', value: places(line.msl, 'msl'), unit: line.jldw }],
    rows: [
      { caption: t('编码'), value: line.hpbm },
      { caption: t('型号'), value: line.ggxh },
      { caption: t('调出库位'), value: view.hasLocations && line.outkws },
      { caption: t('调入库位'), value: view.hasLocations && line.inkws },
      ...view.isQuantityOnly ? [] : [
        { caption: t('单价'), value: price(line.dj, 'dj', view), isFigure: true },
        { caption: t('总价'), value: price(line.zj, 'zj', view), isFigure: true },
      ],
      { caption: t('明细备注'), value: line.note },
      ...customValues(captions, 'dbInfo', line, { 文本型: 'res', 数字型: 'resf' }),
    ],
  }
}

/**
 * 'current' is the step that the transfer waits for now, 'open' one that it has not reached. Only
 * the audit can be 'refused'.
 */
interface Step {
  caption: string
  state: 'done' | 'current' | 'open' | 'refused'
}

/** How far the transfer has come, by the steps that the company wants. */
export function progress(transfer: StoredTransfer, { isAudited, isDirect }: TransferSteps): Step[] {
  // Entered before the company gave up its audits, it waits to be sent.
  const status = transfer.status === 0 && !isAudited && !isDirect ? 3 : transfer.status

  // A status in neither list counts as done, so the two lists together must name each status that
  // comes before the step is completed.
  function step(name: string, current: number[], open: number[]): Step {
    if (current.includes(status)) return { caption: `待${name}`, state: 'current' }
    return open.includes(status) ? { caption: `待${name}`, state: 'open' } : { caption: `已${name}`, state: 'done' }
  }

  // Status -1 is handled first, because `step` would find it in neither list and report the audit
  // as done.
  const audit: Step = status === -1 ? { caption: '待审核', state: 'refused' } : step('审核', [0, 2], [])
  // The statuses do not rise with progress: 3 waits to leave, 4 waits to arrive and 1 is the end,
  // hence lists instead of comparisons. At 3 the first movement is current and the second open; at
  // 4 the first is done and the second current; at 1 both are done.
  const movements = [step('出库', [3], [-1, 0, 2]), step('入库', [4], [-1, 0, 2, 3])]
  const end: Step = status === 1 ? { caption: '已完成', state: 'done' } : { caption: '未完成', state: 'open' }
  // A direct transfer without audits has only its creation and its end.
  return [{ caption: '已创建', state: 'done' }, ...isAudited ? [audit] : [], ...isDirect ? [] : movements, end]
}

/** The latest first; the oldest names the document. */
export function records({ docProcessInfos, mvdh }: StoredTransfer) {
  // Place 0 is taken before the reversal, so the entries have to come with the oldest first. `map`
  // has made a new array, and reversing it leaves the stored one in its order.
  return docProcessInfos.map(({ message, createTime, creatMan }, place) => ({
    text: place === 0 ? `${message}${t(' 单号为：')}${mvdh}` : message, at: parseTime(createTime, '{y}-{m}-{d} {h}:{i}') ?? '', by: creatMan,
  })).reverse()
}

/** With all the decimal places that the company uses; nothing is a plain 0. */
function places(value: number | null | undefined, kind: 'msl' | 'dj' | 'zj'): string {
  // Null and undefined are written as '0' too.
  return value ? formatDecimal(value, decimalLimit(2)[kind]) : '0'
}

function price(value: number | null | undefined, kind: 'dj' | 'zj', { showsPrices }: DocumentView): string {
  // The right to see prices is applied before the formatting. A masked price comes back as text
  // such as '****' and is passed on as it is; only a number gets decimal places.
  const shown = priceText(value, showsPrices)
  return typeof shown === 'number' ? places(shown, kind) : shown
}

/**
 * Status 1 is the only one without a mark, and `headerFacts` relies on its absence to let the
 * amount through.
 */
function estimate(status: number): string | undefined {
  return status === 1 ? undefined : '暂估'
}
