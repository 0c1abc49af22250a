/*
 * Describes the list of transfers: how it is filtered, loaded, shown and acted upon. The loaded
 * page supplies the rows as well as the counts, and these flow back into the chips. The company's
 * steps are read when the list is made, but where the server says whether transfers are direct,
 * its word goes first.
 */
import type { TransferHistoryCounts } from '@/kw/api/docHistoryApi'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type DocumentList, type ListStart, pictureAddresses, withCount } from '@/kw/documents/list/documentList'
import { chooseUser, documentFields } from '@/kw/documents/list/filterChoices'
import { chooseAnyWarehouse } from '@/kw/forms/choices'
import { t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import { transferActions } from './transferActions'
import { firstFilter, loadHistory, type ListedTransfer, type TransferFilter } from './transferHistory'
import { transferSteps, transferTag } from './transferSteps'

/** As the history is asked for them; a stored transfer has other codes. */
const statuses: { value: number, text: string, counter?: Exclude<keyof TransferHistoryCounts, 'isdirectck'> }[] = [
  { value: 0, text: '全部' },
  { value: 2, text: '待审核', counter: 'checktotal' },
  { value: 4, text: '待出库', counter: 'waitcktotal' },
  { value: 3, text: '待入库', counter: 'waitrktotal' },
  { value: 1, text: '被驳回', counter: 'refusetotal' },
]

/**
 * A status in `start` is a code of the history, not of a row: 4 opens the list on what waits to
 * leave, while such a row carries `actStatus` 3.
 */
export function transferList(start: ListStart): DocumentList<ListedTransfer, TransferFilter, TransferHistoryCounts> {
  const steps = transferSteps()
  return {
    rowKey: 'id',
    filter: firstFilter(start),
    search: { key: 'text', hint: '输入单号、录入人查询' },
    // `start` stays in force for every page and filter, so a list of one's own transfers remains
    // so when the user clears the filter.
    load: (request) => loadHistory(start, request),
    // Without audits, direct transfers have no states to choose between, so the chips go. Until
    // the first answer comes, the company's switch decides; after that `isdirectck` does, and a
    // false there brings the chips even where the switch is on.
    chips: (_, counts) => steps.isAudited || !(counts?.isdirectck ?? steps.isDirect)
      ? [{
          key: 'status',
          options: statuses.map(({ value, text, counter }) => ({ value, text: withCount(text, counter && counts?.[counter]) })),
        }]
      : [],
    fields: [
      { key: 'days', type: 'days', caption: '单据日期', inBar: '指定日期' },
      { key: 'number', type: 'text', caption: '单号', hint: '请输入单号' },
      { key: 'from', type: 'choice', caption: '调出仓库', inBar: '选择调出仓库', choose: chooseAnyWarehouse },
      { key: 'to', type: 'choice', caption: '调入仓库', inBar: '选择调入仓库', choose: chooseAnyWarehouse },
      { key: 'enteredBy', type: 'choice', caption: '录入人', choose: chooseUser },
      { key: 'handler', type: 'text', caption: '经办人', hint: '请输入经办人姓名' },
      { key: 'remark', type: 'text', caption: '备注', hint: '请输入备注' },
      { key: 'custom', type: 'custom', caption: '单据自定义', captions: () => documentFields('db', 'res') },
    ],
    // The day of the transfer comes first, then the time of entry. Ten characters keep the date of
    // a text such as "2024-05-03 10:20"; with neither there is an empty text.
    day: ({ mvdt, lrsj }) => (mvdt || lrsj || '').slice(0, 10),
    // The tag takes `isDirect` from the row, so that a row in state 3 or 4 keeps its name whatever
    // the switch says now. An empty audit remark still shows the audit; only a missing one leaves
    // it out.
    card: (row) => ({
      number: row.mvdh,
      tags: [transferTag(row.actStatus, { ...steps, isDirect: row.isDirect })],
      rows: [
        { caption: '单据日期', value: dayOf(row.mvdt) },
        { caption: '调出仓库', value: row.sckName },
        { caption: '调入仓库', value: row.dckName },
      ],
      count: `${t('共')} ${row.itemcount} ${t('件')}`,
      pictures: pictureAddresses(row.imageurls),
      audit: steps.isAudited && row.shyj != null ? { remark: row.shyj, by: row.shr, at: row.shsj } : undefined,
      by: row.lrr,
      at: row.lrsj,
    }),
    open: ({ id }) => openScreen(kinds.db.detail, { id }),
    actions: transferActions('list'),
    add: mayDo('add', 'db') ? { caption: '新增调拨', open: () => openScreen(kinds.db.form) } : undefined,
  }
}
