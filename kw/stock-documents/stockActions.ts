/*
 * Puts together what a user can do with a stored stock-in or stock-out document, in the list and
 * in the detail. The status decides most of it: 0 leads to an audit or a push, 3 to the
 * confirmation of the goods, 3 and 4 can be revoked, and -1 can be edited or submitted again.
 * Ready-made builders supply the common part of most actions, while this code adds conditions,
 * wording and server calls. Audit, revocation and removal name the document through `signedId`, so
 * they depend on the status being current.
 */
import { SquarePen, Truck } from '@lucide/vue'
import { confirmAndResend } from '@/kw/api/confirmAndResend'
import { revokerkck, rkckcomfirm } from '@/kw/api/docHistoryApi'
import { deleteCKRK, type StockDocumentSummary } from '@/kw/api/orderDocApi'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import type { Actions, Place } from '@/kw/documents/actions/action'
import type { Verdict } from '@/kw/documents/actions/AuditDialog.vue'
import type { CopyRequest } from '@/kw/documents/actions/CopySheet.vue'
import { audit, confirmGoods, copyAs, print, push, remove, resubmit, revoke, sayAudited } from '@/kw/documents/actions/readyMade'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { seesPrices } from '@/kw/documents/prices'
import { askForStockDocument } from '@/kw/documents/storedDocuments'
import { goesAtCostPrice } from '@/kw/goods-lines'
import { shortToday } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import { type Direction, directions, hasShipments, stepsOf } from './directions'

/** What the actions need to know of a stored document. */
export type ActionDocument =
  Pick<StockDocumentSummary, 'mid' | 'hpm_id' | 'mvdh' | 'status' | 'mType' | 'lrr' | 'shipmentStatus'>

/**
 * `steps` replaces the steps of the direction, `copy` overrides single parts of the copy request,
 * and `hidesAmounts` keeps amounts out of it. The steps are taken once, at this call.
 */
export function stockActions(
  direction: Direction, place: Place, { hidesAmounts = false, steps = stepsOf(direction), copy = {} as Partial<CopyRequest> } = {},
): Actions<ActionDocument> {
  const { isAudited, isConfirmed } = steps
  const { way } = directions[direction]
  const { caption, documentCode: code } = kinds[direction]
  const isShipping = hasShipments(direction)
  const id = ({ mid }: ActionDocument) => mid
  /** Stock-outs of scrap documents and loss reports are approved with these. */
  const awaitsAudit = ({ status, mType = 0 }: ActionDocument) => isAudited && status === 0 && mType <= 2

  return {
    audit: audit(direction, {
      isOffered: awaitsAudit,
      refusal: `无${caption}审核权限!`,
      // A function, so that the lines are fetched when they are asked for and not for each card of
      // the list.
      lines: async ({ mvdh }) => (await askForStockDocument(mvdh)).data.resData.moveds,
      send: (document, verdict) => sendVerdict(document, direction, verdict, place),
    }),
    push: push(direction, { id, isOffered: awaitsAudit }),
    // Where the company does not audit, only the cards of the list offer it.
    confirm: confirmGoods({
      caption: `确认${way}`,
      isOffered: ({ status }) => isConfirmed && (isAudited || place === 'list') && status === 3,
      question: `是否已完成${way}？`,
      send: ({ mvdh }) => rkckcomfirm({ mvdhs: [mvdh], dirction: code, isconfirm: true }),
    }),
    ship: {
      caption: '发货',
      icon: Truck,
      // The shipment status comes as a number or as text; `String` makes 1 and '1' equal. A
      // rejected document is not sent, whatever its shipment status.
      isOffered: ({ shipmentStatus, status }) => isShipping && String(shipmentStatus) === '1' && status !== -1,
      run: ({ mvdh }) => openScreen('/pageD/addSendGoods/addSendGoods', { mvdh }),
    },
    edit: {
      caption: '修改',
      icon: SquarePen,
      // The right is part of the offer here, so a user without it does not see the action at all.
      isOffered: ({ status }) => (status === 0 || status === -1) && mayDo('edit', direction),
      run: ({ mvdh }) => openScreen(kinds[direction].form, { pageType: direction, mvdh, edit: true }),
    },
    resubmit: resubmit(direction, { id, isOffered: ({ status, lrr }) => isAudited && status === -1 && lrr === readProfile().name }),
    copy: copyAs(place, ({ mvdh }) => ({ ...copyRequest(mvdh, direction, place, hidesAmounts), ...copy })),
    ...place === 'detail' ? { print: print(({ mid }) => ({ act: direction, mid })) } : {},
    revoke: revoke({
      // Without audits there is nothing to take back: a finished document then offers no
      // revocation.
      isOffered: ({ status }) => isAudited && (status === 3 || status === 4),
      send: ({ hpm_id, status }) => revokerkck({ rkcktype: code, mids: [signedId(hpm_id, status)] }),
      done: place === 'detail' ? '成功反审核单据' : undefined,
    }),
    remove: remove({
      isOffered: ({ status }) => place === 'detail' && status !== 5 && status !== 7,
      question: '是否删除单据',
      // Kept apart from `isOffered`, so a user without the right still sees the action and gets
      // the refusal, unlike with `edit`.
      isAllowed: () => mayDo('remove', direction),
      refusal: `无${caption}删除权限!`,
      send: ({ mid, status }) => deleteCKRK({ rkcktype: code, mids: [signedId(mid, status)] }),
      done: '删除成功',
    }),
  }
}

/**
 * Both directions are targets whatever the source is, so a stock-in can be copied as a stock-out.
 * Answers that depend on the chosen target are functions.
 */
function copyRequest(mvdh: string, direction: Direction, place: Place, hidesAmounts: boolean): CopyRequest {
  const company = companySettings()
  return {
    targets: ['rk', 'ck'],
    /** The detail starts again with a stock-in once a copy was thought of. */
    preselected: (last) => place === 'detail' && last ? 'rk' : direction,
    // The right to see prices is asked for the source, the cost price rule for the target. One
    // document can therefore offer its amounts for one target and not for the other.
    offersAmounts: (target) =>
      seesPrices(direction) && !hidesAmounts && !company.isQuantityOnly && !goesAtCostPrice(target, company),
    offersPictures: !company.needsWatermark,
    keepsTicks: place === 'list' ? 'all' : 'pictures',
    // The form receives both ticks as text, '1' for yes and '2' for no.
    open({ target, withAmounts, withPictures }) {
      openScreen('/pageC/addCkRk/addCkRk', {
        copyPic: withPictures ? '1' : '2', copyMoney: withAmounts ? '1' : '2', pageType: target, mvdh,
      })
    },
  }
}

/**
 * `body` is handed over as a function, so `checktime` is taken when the body is built.
 * `sayAudited` runs after the answer has come; an error goes to the caller without it.
 */
async function sendVerdict(
  { hpm_id, status }: ActionDocument, direction: Direction, { hasPassed, remark }: Verdict, place: Place,
): Promise<void> {
  // The list names the day, the detail the moment.
  const body = () => ({
    checkstatus: hasPassed, checkmsg: remark, mids: [signedId(hpm_id, status)], checktime: place === 'list' ? shortToday() : new Date().toISOString(),
  })
  sayAudited(await confirmAndResend(directions[direction].audit, body, { confirmText: '强制出库' }))
}

/** Documents that are not finished are named by their id with a minus sign. */
function signedId(id: Id, status: number): number {
  // Id 12 goes out as 12 at status 4 and as -12 at 3, 0 or -1. A wrong status would therefore name
  // a different document state.
  return status === 4 ? Number(id) : -Number(id)
}
