/*
 * Decides what can be done with a stored transfer and does it, for the list and for the detail
 * screen. Ready-made builders supply most actions and get from here when to offer them and what to
 * send. The two confirmations share `confirmSide`, which first fetches the lines and then either
 * opens the screen for locations or sends them through `confirmTransfer`.
 */
import { PackageCheck } from '@lucide/vue'
import { confirmAndResend } from '@/kw/api/confirmAndResend'
import { appdelTransm, apprevoke, type TransferRow, updateinitTransm, verifyTransm } from '@/kw/api/docHistoryApi'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { RequestEnded } from '@/kw/api/requestEnded'
import { readProfile } from '@/kw/api/session'
import type { Action, Actions, Place } from '@/kw/documents/actions/action'
import { audit, push, remove, resubmit, revoke, sayAudited } from '@/kw/documents/actions/readyMade'
import { mayDo } from '@/kw/documents/kinds'
import { firstPage } from '@/kw/documents/portions'
import { askForTransferLines } from '@/kw/documents/storedDocuments'
import { t } from '@/kw/locale'
import { ask } from '@/kw/locale/dialogs'
import { shortToday } from '@/platform/dates'
import { untilGivenUp } from '@/platform/feedback'
import { openScreen } from '@/platform/navigation'
import { confirmTransfer, type Side } from './confirmTransfer'
import { revocableAt, transferSteps } from './transferSteps'

/** What the actions need to know of a stored transfer. */
export interface ActionTransfer
  extends Pick<TransferRow, 'id' | 'actStatus' | 'lrr' | 'sckid' | 'dckid' | 'isckcomfirm' | 'isrkcomfirm'> {
  /**
   * Belongs to this transfer and can differ from the company's present switch. It decides where
   * `revoke` is offered and whether locations are asked for.
   */
  isDirect: boolean
}

export function transferActions(place: Place): Actions<ActionTransfer> {
  // Read once for audits and resubmission, so a switch that changes later counts there only after
  // a new call. `revoke` reads the steps each time.
  const { isAudited } = transferSteps()
  const id = ({ id }: ActionTransfer) => id
  const awaitsAudit = ({ actStatus }: ActionTransfer) => isAudited && actStatus === 0

  return {
    send: confirmSide('ck', place),
    receive: confirmSide('rk', place),
    audit: audit('db', {
      isOffered: awaitsAudit,
      refusal: '无调拨单审核权限!',
      // One page of up to 10000 rows; no second one is asked for.
      lines: async ({ id }) => (await askForTransferLines(id, firstPage('', 10000))).data.resData.rows,
      send: async ({ id: mid }, { hasPassed, remark }) => sayAudited(await confirmAndResend(verifyTransm, () => ({
        mid, ischeck: hasPassed, checktime: shortToday(), checkmsg: remark,
      }))),
    }),
    push: push('db', { id, isOffered: awaitsAudit }),
    resubmit: resubmit('db', {
      id, isOffered: ({ actStatus, lrr }) => isAudited && actStatus === -1 && lrr === readProfile().name,
    }),
    revoke: revoke({
      // The transfer's own way replaces the company's switch: with audits but no push, a direct
      // one can be revoked at 1 alone, any other at 1, 3 and 4.
      isOffered: ({ actStatus, isDirect }) => revocableAt(transferSteps(isDirect)).includes(actStatus),
      send: ({ id }) => apprevoke({ mids: [id] }),
    }),
    remove: remove({
      // The list never offers it. A missing right does not hide it on the detail screen, but is
      // answered with the refusal.
      isOffered: () => place === 'detail',
      isAllowed: () => mayDo('remove', 'db'),
      refusal: '无调拨单删除权限!',
      send: ({ id }) => appdelTransm({ mids: [id] }),
    }),
  }
}

/** Where goods lie on storage locations, these are chosen on a screen of its own, which also confirms. */
function confirmSide(side: Side, place: Place): Action<ActionTransfer> {
  const isOut = side === 'ck'
  const way = isOut ? '出库' : '入库'
  return {
    caption: place === 'list' ? `确认${way}` : isOut ? '确认调出' : '确认调入',
    icon: PackageCheck,
    // A side that the server leaves out counts as not confirmable.
    isOffered: ({ isckcomfirm, isrkcomfirm }) => Boolean(isOut ? isckcomfirm : isrkcomfirm),
    // Gives true only when the transfer has been confirmed here, false when the user gave up or
    // another screen took over.
    async run({ id, sckid, dckid, isDirect, actStatus }) {
      // The confirmation goes on with the answer.
      const stored = await insistOnAnswer(untilGivenUp('', updateinitTransm({ mid: id, isapp: true })))
      if (!stored) return false
      const transmdetails = stored.data.resData.data.transdetail
      // Direct transfers skip the locations even where the company keeps them.
      if (readProfile().isstratkw && !isDirect) {
        openScreen('/pageB/ConfirmInOut/ConfirmInOut', {
          result: transmdetails, pageType: side, ckid: isOut ? sckid : dckid, mid: id, status: actStatus,
        })
        // Nothing is confirmed yet at this point; that happens on the opened screen.
        return false
      }
      const isWanted = () => ask(t('是否确认') + t(way), '确认')
      // The detail screen asks once, before anything is sent. The list asks inside the callback
      // below instead, so that the question returns each time the body is wanted.
      if (place === 'detail' && !await isWanted()) return false
      await confirmTransfer(side, async () => {
        // In the list the user decides anew after each question of the server.
        if (place === 'list' && !await isWanted()) throw new RequestEnded()
        return { transmid: id, transmdetails }
      })
      return true
    },
  }
}
