/*
 * Supplies the user's own rejected purchase demands as cards, with the actions that fit them. The
 * loader fixes the status at -1 and the creator to the name in the profile, so the caller brings
 * nothing but the page. Card, detail and actions all work on the row as the server sent it.
 */
import { Copy, Send } from '@lucide/vue'
import { apprequireorderquery, type DemandRow, startrequireorder, stoprequireorder } from '@/kw/api/generalApi'
import { readProfile } from '@/kw/api/session'
import { companySettings } from '@/kw/company/company'
import type { PageRequest } from '@/kw/components/usePagedList'
import type { Actions } from '@/kw/documents/actions/action'
import { close, reopen } from '@/kw/documents/actions/readyMade'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type CardFacts, pictureAddresses } from '@/kw/documents/list/documentList'
import { isApprovedByPush, offerApprovalPush } from '@/kw/forms/approvalPush'
import { t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'

export function rejectedDemands() {
  return {
    async load({ page, pageSize }: PageRequest<undefined>) {
      return (await apprequireorderquery({
        complexFlied: '', ckid: '', orderIndex: '', requireDateType: '', isapp: true, creater: readProfile().name,
        purchaeRequireStatus: -1, pageindex: page, pagesize: pageSize,
      })).data.resData
    },
    card: demandCard,
    open: ({ id, isclose }: DemandRow) => openScreen(kinds.cgxq.detail, { mid: id, isclose, isLy: false }),
    actions: demandActions(),
  }
}

/**
 * Starting and stopping take a list of ids, so the single id is wrapped in an array.
 */
function demandActions(): Actions<DemandRow> {
  return {
    push: {
      caption: '发起审核', icon: Send,
      // Offered for status 1 and -1 alike: -1 gives 1 and passes, 3 does not. A closed demand is
      // left out whatever its status.
      isOffered: ({ status, isclose }) => isApprovedByPush() && Math.abs(status) === 1 && !isclose,
      run: ({ id }) => offerApprovalPush({ checktype: kinds.cgxq.documentCode, docid: id }),
    },
    reopen: reopen((id) => startrequireorder({ ids: [id] })),
    copy: {
      caption: '复制单据', icon: Copy, isIdle: true,
      // A copy becomes a new demand, so the right to add decides here and the state of the row
      // does not matter.
      isOffered: () => mayDo('add', 'cgxq'),
      run: ({ id }) => openScreen(kinds.cgxq.form, { mid: id }),
    },
    close: close((id) => stoprequireorder({ ids: [id] })),
  }
}

/**
 * The tag can be fixed because the loader asks for rejected demands only. A null `checkMsg` leaves
 * the audit out; an empty one keeps it.
 */
function demandCard(demand: DemandRow): CardFacts {
  const { isQuantityOnly } = companySettings()
  return {
    number: demand.orderIndex,
    tags: [{ text: '未通过', tone: 'bad' }],
    rows: [
      { caption: '单据日期', value: dayOf(demand.mvdt), aside: isQuantityOnly ? '' : `${t('金额')} ${demand.amount ?? 0}` },
      { caption: '仓库', value: demand.ckName, aside: `${t('共')} ${demand.detailTotal} ${t('条')}` },
    ],
    pictures: pictureAddresses(demand.compressUrls ?? []),
    audit: demand.checkMsg === null ? undefined : { remark: demand.checkMsg, by: demand.checkMan, at: parseTime(demand.checkTime) },
    by: demand.creater,
    at: parseTime(demand.createtime),
  }
}
