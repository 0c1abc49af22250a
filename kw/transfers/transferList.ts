import { apptransmhistoryquery, type TransferHistoryCounts, type TransferRow } from '@/kw/api/docHistoryApi'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type DocumentList, type ListStart, pictureAddresses, withCount } from '@/kw/documents/list/documentList'
import { chooseUser, customQuery, type CustomWish, type Days, documentFields, noCustomWish, noDays } from '@/kw/documents/list/filterFields'
import { chooseAnyWarehouse } from '@/kw/forms/choices'
import { noChoice } from '@/kw/forms/formFields'
import { t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import { type ActionTransfer, transferActions } from './transferActions'
import { transferSteps, transferTag } from './transferSteps'

const emptyFilter = {
  text: '', status: 0, days: noDays, number: '', from: noChoice, to: noChoice, enteredBy: noChoice, handler: '', remark: '',
  custom: noCustomWish,
}

interface TransferFilter extends Omit<typeof emptyFilter, 'days' | 'custom'> {
  days: Days
  custom: CustomWish
}

/** As the history is asked for them; a stored transfer has other codes. */
const statuses: { value: number, text: string, counter?: Exclude<keyof TransferHistoryCounts, 'isdirectck'> }[] = [
  { value: 0, text: '全部' },
  { value: 2, text: '待审核', counter: 'checktotal' },
  { value: 4, text: '待出库', counter: 'waitcktotal' },
  { value: 3, text: '待入库', counter: 'waitrktotal' },
  { value: 1, text: '被驳回', counter: 'refusetotal' },
]

export function transferList(start: ListStart): DocumentList<TransferRow & ActionTransfer, TransferFilter, TransferHistoryCounts> {
  const steps = transferSteps()
  return {
    rowKey: 'id',
    filter: { ...emptyFilter, status: start.status ?? 0 },
    search: { key: 'text', hint: '输入单号、录入人查询' },
    async load({ page, pageSize, filter }) {
      // A transfer has no partner whose documents could be asked for.
      if (start.partnerName) return { rows: [], total: 0 }
      const { resData } = (await apptransmhistoryquery({
        ...historyQuery(filter), ismydoc: start.isOwnOnly, pageIndex: page, pageSize,
      })).data
      return { rows: resData.rows.map((row) => ({ ...row, isDirect: resData.isdirectck })), total: resData.total, counts: resData }
    },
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
    day: ({ mvdt, lrsj }) => (mvdt || lrsj || '').slice(0, 10),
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
      audit: steps.isAudited && row.shyj !== null ? { remark: row.shyj, by: row.shr, at: row.shsj } : undefined,
      by: row.lrr,
      at: row.lrsj,
    }),
    open: ({ id }) => openScreen(kinds.db.detail, { id }),
    actions: transferActions('list'),
    add: mayDo('add', 'db') ? { caption: '新增调拨', open: () => openScreen(kinds.db.form) } : undefined,
  }
}

/** The filter as the server's history takes it. It wants every key, also those that no filter sets. */
function historyQuery({ status, text, number, days: { from, to }, ...filter }: TransferFilter) {
  const { custom } = filter
  return {
    status,
    complexfiled: text,
    mvdh: number,
    appointedday: from === to ? from : '',
    startmvdt: from,
    endmvdt: to,
    dbckckid: filter.from.id,
    dbrkckid: filter.to.id,
    creater: filter.enteredBy.name,
    jbr: filter.handler,
    bz: filter.remark,
    ...customQuery(custom, 'res'),
    crktimetype: 0,
  }
}
