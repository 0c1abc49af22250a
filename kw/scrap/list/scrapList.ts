/*
 * Describes the list of scrap applications or loss reports for the shared document list: its
 * chips, filter fields, cards and actions. A filter goes through `loadScraps` to the server; the
 * rows that come back are drawn by `scrapCard`, and the counts go onto the status chips. The kind
 * selects labels, statuses and requests from `scrapKinds`, and `isRequisitioner` removes the
 * fields that search other people's documents. Each call of `scrapList` makes its own
 * `scrapActions`, which remember things, so a screen should keep the result.
 */
import type { ScrapCounts, ScrapRow, ScrapSource } from '@/kw/api/scrapApi'
import { getuserandpublicinfo } from '@/kw/api/userApi'
import { choose } from '@/kw/components/choose'
import { kinds } from '@/kw/documents/kinds'
import { type CardFacts, type DocumentList, pictureAddresses, withCount } from '@/kw/documents/list/documentList'
import type { FilterField } from '@/kw/documents/list/filterFields'
import { isApprovedByPush } from '@/kw/forms/approvalPush'
import { chooseAnyWarehouse, chooseDepartment } from '@/kw/forms/choices'
import type { Choice } from '@/kw/forms/formFields'
import { lineCount, t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import { chooseHolder, chooseReason, chooseScrapWarehouse } from '../choices'
import { isPermitted, scrapActions } from '../scrapActions'
import { type ScrapKind, scrapKinds, scrapTag, sourceNames } from '../scrapKinds'
import { emptyFilter, loadScraps, type ScrapFilter } from './scrapQuery'

/** `isRequisitioner`: somebody with a simple account, who sees what he has entered himself. */
export function scrapList(kind: ScrapKind, isRequisitioner: boolean): DocumentList<ScrapRow, ScrapFilter, ScrapCounts> {
  const { counters, pageSource } = scrapKinds[kind]
  // Status 2 gets a chip only where approvals are pushed. Applications to scrap then show five
  // statuses, otherwise four; loss reports show four or three.
  const statuses = counters.filter(([status]) => status !== 2 || isApprovedByPush())
  return {
    rowKey: 'id',
    filter: emptyFilter,
    // The account type is passed along here because it isn't part of the filter: the user can't
    // clear it.
    load: (request) => loadScraps(kind, isRequisitioner, request),
    search: { key: 'text', hint: '输入单号、录入人查询' },
    // Without counts, `withCount` receives undefined instead of a number. Once counts have
    // arrived, a counter missing from them is taken as 0.
    chips: (_, counts) => [{
      key: 'status',
      options: [
        { value: 0, text: t('全部') },
        ...statuses.map(([status, counter]) => (
          { value: status, text: withCount(scrapTag(kind, status)!.text, counts && (counts[counter] ?? 0)) }
        )),
      ],
    }],
    fields: filterFields(kind, isRequisitioner),
    card: (document) => scrapCard(document, kind),
    // `isLy` is either true or undefined, never false: it can mark the next screen as one for a
    // simple account, but not say the opposite.
    open: ({ orderIndex }) => openScreen(kinds[kind].detail, { pageSource, orderIndex, isLy: isRequisitioner || undefined }),
    actions: scrapActions(kind, 'list'),
    add: {
      caption: `添加${kinds[kind].name}`,
      open: () => {
        // `isPermitted` tells the user about a missing right itself, so nothing is left to do here
        // when it says no.
        if (isPermitted('add', kind)) openScreen(kinds[kind].form, { pageSource, isLy: isRequisitioner || undefined })
      },
    },
  }
}

function filterFields(kind: ScrapKind, isRequisitioner: boolean): FilterField<ScrapFilter>[] {
  // Loss reports have this field in the bar, and simple accounts have it there alone. For
  // applications to scrap it is in the drawer, and simple accounts don't get it.
  const source: FilterField<ScrapFilter> = { key: 'source', type: 'choice', caption: '来源', choose: (current) => chooseSource(kind, current) }
  // The warehouse is offered beside source 2 and the holder beside source 1, the same pairs that
  // `scrapQuery` sends. A field offered under another source would have no effect on the list.
  return [
    { key: 'days', type: 'days', caption: '单据日期', inBar: '指定日期' },
    ...kind === 'df' ? [{
      key: 'scrapWarehouse', type: 'choice', caption: '报废仓库', inBar: '报废仓库', isBarOnly: true, choose: chooseScrapWarehouse,
    } as const] : [],
    { key: 'number', type: 'text', caption: '单号', hint: '请输入单号' },
    ...isRequisitioner ? [] : [{ key: 'enteredBy', type: 'choice', caption: '录入人', choose: chooseCreator } as const],
    { key: 'department', type: 'choice', caption: '申请部门', choose: chooseDepartment },
    ...kind === 'ds' ? [{ ...source, inBar: '来源', isBarOnly: isRequisitioner }] : isRequisitioner ? [] : [source],
    { key: 'warehouse', type: 'choice', caption: '来源仓库', isOffered: (filter) => filter.source.id === 2, choose: chooseAnyWarehouse },
    { key: 'holder', type: 'choice', caption: '使用人', isOffered: (filter) => filter.source.id === 1, choose: chooseHolder },
    { key: 'reason', type: 'choice', caption: scrapKinds[kind].reasonCaption, choose: chooseReason },
    { key: 'remark', type: 'text', caption: '备注', hint: '请输入备注' },
  ]
}

async function chooseSource(kind: ScrapKind, current: string): Promise<Choice | undefined> {
  const sources: readonly ScrapSource[] = scrapKinds[kind].sources
  // The options follow the order in `scrapKinds`: 2, 1 for applications to scrap and 2, 1, 3 for
  // loss reports.
  return choose(sources.map((id) => ({ id, name: t(sourceNames[id]) })), { current })
}

/** Simple accounts enter documents, too. */
function chooseCreator(current: string): Promise<Choice | undefined> {
  // The name doubles as the id because the query sends `enteredBy.name`. One request with a large
  // page stands in for paging.
  return choose(async () => {
    const { data } = await getuserandpublicinfo({ name: '', lastModify: '', pageindex: 1, pagesize: 9999 })
    return data.resData.rows.map(({ name }) => ({ id: name, name }))
  }, { arePeople: true, current })
}

function scrapCard(document: ScrapRow, kind: ScrapKind): CardFacts {
  // An unknown source is shown under the name of source 3. The audit part appears as soon as
  // `shyj` is neither null nor undefined, so an empty remark still shows who audited and when.
  return {
    number: document.orderIndex,
    tags: [scrapTag(kind, document.status)],
    rows: [
      { caption: '单据日期', value: dayOf(document.lrTime) },
      kind === 'df'
        ? { caption: '报废仓库', value: document.ckName || '—' }
        : { caption: '来源', value: t(sourceNames[document.orgin] ?? sourceNames[3]) },
    ],
    count: lineCount(document.detailTotal ?? 0),
    pictures: pictureAddresses(document.compressImageURLs ?? []),
    audit: document.shyj == null ? undefined : { remark: document.shyj, by: document.shr, at: parseTime(document.shdt) },
    by: document.lrr,
    at: parseTime(document.lrTime),
  }
}
