/*
 * Describes the list of stock-in or stock-out documents: its filter, search, status chips, cards
 * and actions. Direction, company settings and steps are read once when the description is made,
 * and they decide which chips, fields and parts of a card exist. Pages come from `loadHistory`,
 * whose counts return to the captions of the chips. `rejectedStockDocuments` starts from the same
 * description and replaces its loading and its actions.
 */
import { apprkckhistoryquery, type StockHistoryCounts } from '@/kw/api/docHistoryApi'
import { queryIotype } from '@/kw/api/ioTypeApi'
import { companySettings, isSwitchedOn } from '@/kw/company/company'
import { choose } from '@/kw/components/choose'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { shipmentTag } from '@/kw/delivery-notes'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type DocumentList, type ListStart, pictureAddresses, withCount } from '@/kw/documents/list/documentList'
import { chooseUser, documentFields } from '@/kw/documents/list/filterChoices'
import { priceText, seesPrices, taxMark } from '@/kw/documents/prices'
import { chooseAnyWarehouse, chooseDepartment, choosePartner } from '@/kw/forms/choices'
import type { Choice } from '@/kw/forms/formFields'
import { formPages } from '@/kw/forms/formPages'
import { t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import { type Direction, directions, hasEstimates, hasShipments, stepsOf } from './directions'
import { stockActions } from './stockActions'
import { actionable, counterOf, firstFilter, historyQuery, loadHistory, type StockFilter, type StockRow } from './stockHistory'

/** The list of stock-in or of stock-out documents. */
export function stockDocumentList(
  direction: Direction, start: ListStart, steps = stepsOf(direction),
): DocumentList<StockRow, StockFilter, StockHistoryCounts> {
  const { way, partner } = directions[direction]
  const company = companySettings()
  const mayBeEstimated = hasEstimates(direction)
  const isShipping = hasShipments(direction)
  const showsPrices = seesPrices(direction)
  // The same steps go to `stockActions` below, so chips and actions agree on whether documents are
  // audited and confirmed.
  const { isAudited, isConfirmed } = steps

  return {
    rowKey: 'id',
    filter: firstFilter(start),
    search: { key: 'text', hint: '输入单号、往来单位、录入人查询' },
    // `start` is passed on because `isOwnOnly` is not part of the filter; its status, partner and
    // days are already in `firstFilter`.
    load: (request) => loadHistory(direction, start, request),
    // A company that only audits gets the chips 4, 0 and -1; one that only confirms gets 4 and 3.
    // Each value used here needs an entry in `counterOf`. Before the first answer there are no
    // counts to put into the captions.
    chips: (_, counts) => [{
      key: 'status',
      options: [
        { value: 4, text: '已完成' },
        ...isAudited ? [{ value: 0, text: '待审核' }] : [],
        ...isConfirmed ? [{ value: 3, text: `待${way}` }] : [],
        ...isAudited ? [{ value: -1, text: '被驳回' }] : [],
      ].map(({ value, text }) => ({ value, text: withCount(text, counts?.[counterOf[value]!]) })),
    }],
    fields: [
      { key: 'days', type: 'days', caption: '单据日期', inBar: '指定日期' },
      { key: 'number', type: 'text', caption: '单号', hint: '请输入单号' },
      { key: 'order', type: 'text', caption: '订单号', hint: '请输入订单号' },
      { key: 'warehouse', type: 'choice', caption: '仓库', inBar: '选择仓库', choose: chooseAnyWarehouse },
      { key: 'type', type: 'choice', caption: `${way}类型`, inBar: '选择类型', choose: (current) => chooseType(way, current) },
      { key: 'partner', type: 'choice', caption: '对方单位', choose: () => choosePartner(partner) },
      { key: 'department', type: 'choice', caption: '部门', choose: chooseDepartment },
      { key: 'enteredBy', type: 'choice', caption: '录入人', choose: chooseUser },
      { key: 'person', type: 'text', caption: formPages[direction].columns.lyr, hint: '请输入姓名' },
      { key: 'phone', type: 'phone', caption: '联系电话', hint: '请输入联系电话' },
      { key: 'handler', type: 'text', caption: '经办人', hint: '请输入经办人姓名' },
      { key: 'remark', type: 'text', caption: '备注', hint: '请输入备注' },
      { key: 'custom', type: 'custom', caption: '单据自定义', captions: () => documentFields('crk', 'Res') },
      ...mayBeEstimated ? [{ key: 'estimatesOnly', type: 'switch', caption: '仅展示暂估入库单据' } as const] : [],
      ...isShipping ? [{ key: 'shipment', type: 'choice', caption: '发货情况', choose: chooseShipment } as const] : [],
    ],
    // The document date, or the time of entry when that is missing or empty. Ten characters keep
    // the date of a timestamp; with neither value the day is an empty text.
    day: ({ mvdt, lrsj }) => (mvdt || lrsj || '').slice(0, 10),
    // A part that does not apply is undefined. Companies that count quantities only have no amount
    // at all, while for a user who may not see prices `priceText` decides what stands there. An
    // audit remark counts even when it is an empty text, since only null and undefined are left
    // out.
    card: (row) => ({
      number: row.mvdh,
      tags: [
        mayBeEstimated && row.isTempRk ? { text: '暂估入库', tone: 'info' } : undefined,
        isShipping ? shipmentTag(row.shipmentStatus) : undefined,
        row.actType ? { text: row.actType } : undefined,
      ],
      subject: { caption: '往来单位', value: row.dwName },
      amount: company.isQuantityOnly ? undefined : priceText(row.amount, showsPrices),
      amountMark: taxMark(company, false),
      rows: [
        { caption: '单据日期', value: dayOf(row.mvdt) },
        { caption: '仓库', value: row.ckName },
        { caption: '部门', value: row.depName },
      ],
      count: `${t('共')} ${row.itemcount} ${t('件')}`,
      pictures: pictureAddresses(row.imageurls),
      audit: isAudited && row.shyj != null ? { remark: row.shyj, by: row.shr, at: row.shsj } : undefined,
      by: row.lrr,
      at: row.lrsj,
    }),
    open: ({ mvdh }) => openScreen(kinds[direction].detail, { mvdh, type: direction }),
    actions: stockActions(direction, 'list', { steps }),
    add: mayDo('add', direction)
      ? { caption: `新增${kinds[direction].caption}`, open: () => openScreen(kinds[direction].form, { pageType: direction }) }
      : undefined,
  }
}

/** The user's own that an auditor has rejected. */
export function rejectedStockDocuments(direction: Direction) {
  // The audit follows one global switch here, not the steps of the direction. Confirmation is off,
  // so `confirm` is not offered in this list.
  const steps = { isAudited: isSwitchedOn('单据审核', '全局参数'), isConfirmed: false }
  const list = stockDocumentList(direction, { status: -1, isOwnOnly: true, partnerName: '' }, steps)
  // `keepsTicks: undefined` differs from leaving the key out: it is spread last into the copy
  // request and so replaces the 'all' that the list would give.
  return {
    ...list,
    actions: stockActions(direction, 'list', { steps, copy: { keepsTicks: undefined } }),
    // Only page and size are taken from the request; the filter stays the one built above, with
    // status -1. This query answers with a single `total`, so no counter is picked by status and
    // no counts are returned.
    async load({ page, pageSize }: PageRequest<unknown>): Promise<Page<StockRow>> {
      const { resData } = (await apprkckhistoryquery({
        ...historyQuery(direction, list.filter), ismydoc: true, pageindex: page, pagesize: pageSize,
      })).data
      return { rows: resData.rows.map(actionable), total: resData.total }
    },
  }
}

async function chooseType(way: '入库' | '出库', current: string): Promise<Choice | undefined> {
  const type = await choose(async () => {
    // The direction is filtered here and not by the server, so the page is made large: a small one
    // could miss types of the wanted direction.
    const { rows } = (await queryIotype({ pageIndex: 1, pageSize: 10000 })).data.resData
    return rows.filter(({ dirc }) => dirc === way)
  }, { current })
  // Giving up the choice passes undefined on. Otherwise only id and name are kept, of which the
  // history query uses the name.
  return type && { id: type.id, name: type.name }
}

async function chooseShipment(current: string): Promise<Choice | undefined> {
  // The third status can be chosen only where the company has switched on the signing for
  // deliveries.
  const statuses = isSwitchedOn('发货签收', '全局设置') ? [1, 2, 3] : [1, 2]
  // The names come from the tags on the cards, so filter and cards use the same words. Each id
  // listed must have a tag, or reading its text would fail.
  return choose(statuses.map((id) => ({ id, name: t(shipmentTag(id)!.text) })), { current })
}
