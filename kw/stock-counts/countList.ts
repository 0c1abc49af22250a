/*
 * Describes the list of stock counts as data: its filter and search, its cards and what a tap
 * opens. Each page request goes to `loadHistory` together with the conditions the list was started
 * with. The keys of the fields are those of `emptyFilter`, so what the user enters there reaches
 * the query under the same name.
 */
import type { StockCountRow } from '@/kw/api/docHistoryApi'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type DocumentList, type ListStart, pictureAddresses } from '@/kw/documents/list/documentList'
import { chooseUser } from '@/kw/documents/list/filterChoices'
import { chooseAnyWarehouse } from '@/kw/forms/choices'
import { t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import { type CountFilter, emptyFilter, loadHistory } from './countHistory'

/**
 * Whether the user may add a count is asked once, at this call; without the right `add` is
 * undefined.
 */
export function stockCountList(start: ListStart): DocumentList<StockCountRow, CountFilter> {
  return {
    rowKey: 'id',
    filter: emptyFilter,
    search: { key: 'text', hint: '输入单号、录入人查询' },
    load: (request) => loadHistory(start, request),
    fields: [
      { key: 'days', type: 'days', caption: '单据日期', inBar: '指定日期' },
      { key: 'number', type: 'text', caption: '单号', hint: '请输入单号' },
      { key: 'warehouse', type: 'choice', caption: '仓库', inBar: '选择仓库', choose: chooseAnyWarehouse },
      { key: 'enteredBy', type: 'choice', caption: '录入人', choose: chooseUser },
      { key: 'handler', type: 'text', caption: '经办人', hint: '请输入经办人姓名' },
      { key: 'remark', type: 'text', caption: '备注', hint: '请输入备注' },
    ],
    // A count without a document date falls back on `lrsj`, the time its card shows. '2024-03-05
    // 10:20' gives '2024-03-05', and without both dates the day is an empty string.
    day: ({ mvdt, lrsj }) => (mvdt || lrsj || '').slice(0, 10),
    card: (row) => ({
      number: row.mvdh,
      rows: [
        { caption: '单据日期', value: dayOf(row.mvdt) },
        { caption: '仓库', value: row.ckName },
        { caption: '部门', value: row.depName },
        { caption: '往来单位', value: row.dwName },
      ],
      count: `${t('共')} ${row.itemcount} ${t('件')}`,
      pictures: pictureAddresses(row.imageurls),
      by: row.lrr,
      at: row.lrsj,
    }),
    // The whole row goes along to the detail, not only its id.
    open: (item) => openScreen(kinds.pd.detail, { item }),
    add: mayDo('add', 'pd') ? { caption: '新增盘点', open: () => openScreen(kinds.pd.form) } : undefined,
  }
}
