/*
 * Describes two lists of purchase demands: the one with filters and status chips, and the user's
 * own rejected ones. Both build their request with `demandQuery`, the first by way of
 * `loadDemands`, and both share the card and the way to the detail screen. What can be done with a
 * row comes from `demandActions` in both.
 */
import {
  apprequireorderquery, type DemandCounts, type DemandRow, type DemandStatus,
} from '@/kw/api/generalApi'
import { readProfile } from '@/kw/api/session'
import { companySettings } from '@/kw/company/company'
import type { PageRequest } from '@/kw/components/usePagedList'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type CardFacts, type DocumentList, pictureAddresses, withCount } from '@/kw/documents/list/documentList'
import { chooseUser } from '@/kw/documents/list/filterChoices'
import { seesPrices } from '@/kw/documents/prices'
import { chooseAnyWarehouse, chooseDepartment } from '@/kw/forms/choices'
import { lineCount, t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { openScreen, type Query } from '@/platform/navigation'
import { demandActions } from '../demandActions'
import { demandTag } from '../demandStatus'
import { type DemandFilter, demandQuery, emptyFilter, firstFilter, loadDemands } from './demandQuery'

/** In the order in which a demand passes through them. */
const statuses: readonly [status: DemandStatus, counter: keyof DemandCounts][] = [
  [1, 'checkTotal'], [3, 'checkingTotal'], [2, 'waitPurTotal'], [4, 'purchaseingTotal'], [5, 'finishTotal'], [-1, 'refuseTotal'],
]

/**
 * The first filter, the filter fields and the offer to add are settled once, when the list is
 * made; the chips are worked out again from the counts they are given. A requisitioner gets no
 * filter for who entered a demand.
 */
export function demandList(query: Query, isRequisitioner: boolean): DocumentList<DemandRow, DemandFilter, DemandCounts> {
  return {
    rowKey: 'id',
    filter: firstFilter(query),
    load: loadDemands,
    search: { key: 'text', hint: '输入单号、录入人查询' },
    // Value 0 stands for all statuses, as in `emptyFilter`, and carries no count. The others pass
    // an undefined count as long as there are no `counts`. The `!` relies on `demandTag` knowing
    // each of the six statuses.
    chips: (_, counts) => [{
      key: 'status',
      options: [
        { value: 0, text: t('全部') },
        ...statuses.map(([value, counter]) => ({ value, text: withCount(demandTag(value)!.text, counts?.[counter]) })),
      ],
    }],
    fields: [
      { key: 'days', type: 'days', caption: '单据日期', inBar: '指定日期' },
      { key: 'warehouse', type: 'choice', caption: '仓库', inBar: '所有仓库', choose: chooseAnyWarehouse },
      { key: 'department', type: 'choice', caption: '申请部门', inBar: '所有部门', choose: chooseDepartment },
      { key: 'number', type: 'text', caption: '单号', hint: '请输入单号' },
      ...isRequisitioner ? [] : [{ key: 'enteredBy', type: 'choice', caption: '录入人', choose: chooseUser } as const],
      { key: 'wantedBy', type: 'days', caption: '要求到货时间' },
      { key: 'remark', type: 'text', caption: '备注', hint: '请输入备注' },
    ],
    card: demandCard,
    open: ({ id, isclose }) => openDemand({ id, isclose }, isRequisitioner),
    actions: demandActions('list', isRequisitioner),
    add: mayDo('add', 'cgxq') ? { caption: '添加采购需求', open: () => openScreen(kinds.cgxq.form) } : undefined,
  }
}

/** The user's own that an auditor has rejected. */
export function rejectedDemands() {
  // Four actions are picked by name, and `!` vouches for them: if `demandActions` stopped
  // returning one, the compiler would stay silent and the action would be undefined here.
  const { push, reopen, copy, close } = demandActions('list')
  return {
    async load({ page, pageSize }: PageRequest<undefined>) {
      // Only the name counts, because `demandQuery` sends `enteredBy.name` as `creater` and leaves
      // the id out.
      const query = demandQuery({ ...emptyFilter, status: -1, enteredBy: { id: '', name: readProfile().name ?? '' } })
      return (await apprequireorderquery({ ...query, pageindex: page, pagesize: pageSize })).data.resData
    },
    card: demandCard,
    open: (demand: DemandRow) => openDemand(demand, false),
    actions: { push: push!, reopen: reopen!, copy: copy!, close: close! },
    staysInSight: true,
  }
}

/**
 * `Boolean` turns a missing `isclose` into false, so the detail screen gets a plain flag in either
 * case.
 */
function openDemand({ id, isclose }: Pick<DemandRow, 'id' | 'isclose'>, isLy: boolean): void {
  openScreen(kinds.cgxq.detail, { mid: id, isclose: Boolean(isclose), isLy })
}

/**
 * A `checkMsg` that is null or undefined means no audit on the card, while an empty message still
 * shows who audited and when.
 */
function demandCard(demand: DemandRow): CardFacts {
  // Both must hold: the company works with amounts and the user may see prices. Then a missing
  // amount shows as 0; otherwise it is undefined, which is not the same as 0.
  const hasAmounts = !companySettings().isQuantityOnly && seesPrices('cgxq')
  return {
    number: demand.orderIndex,
    tags: [demandTag(demand.status), demand.isclose ? { text: '已关闭' } : undefined],
    subject: { caption: '仓库', value: demand.ckName || '—' },
    amount: hasAmounts ? demand.amount ?? 0 : undefined,
    rows: [{ caption: '单据日期', value: dayOf(demand.mvdt) }],
    count: lineCount(demand.detailTotal),
    pictures: pictureAddresses(demand.compressUrls ?? []),
    audit: demand.checkMsg == null ? undefined : { remark: demand.checkMsg, by: demand.checkMan, at: parseTime(demand.checkTime) },
    by: demand.creater,
    at: parseTime(demand.createtime),
  }
}
