/*
 * Carries out what a user does with a stored stock document, from the question to the closing
 * message. Resubmitting, confirming, revoking and removing ask first, and a no to that first
 * question ends them with false before anything is sent. An audit stands apart: its verdict comes
 * from the caller, and it returns nothing. Revoking, removing and auditing name the document
 * through `signedId`, so the status handed in must be the current one, or the id gets the wrong
 * sign.
 */
import { confirmAndResend } from '@/kw/api/confirmAndResend'
import { resubmitdoc, revokerkck, rkckcomfirm } from '@/kw/api/docHistoryApi'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { ckverify, deleteCKRK, rkverify, type StockDocumentAudit } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { kinds } from '@/kw/documents/kinds'
import { isApprovedByPush, offerApprovalPush, pushForApproval } from '@/kw/forms/approvalPush'
import { t } from '@/kw/locale'
import { ask } from '@/kw/locale/dialogs'
import type { Direction } from '@/kw/stock-documents/directions'
import { showToast } from '@/platform/feedback'
import { type ActionDocument, type DocumentAction, mayDo } from './documentActions'

/** Does something with a stored document, questions and messages included. True when the server has done it. */
export type DocumentCommand = (document: ActionDocument, direction: Direction) => Promise<boolean>

const MESSAGE_MS = 1000

export const documentCommands: Record<'push' | 'resubmit' | 'confirm' | 'revoke' | 'remove', DocumentCommand> = {
  push: ({ mid }, direction) =>
    offerApprovalPush({ checktype: kinds[direction].documentCode, docid: mid, oprateType: 0 }),

  async resubmit({ mid }, direction) {
    const { documentCode: code } = kinds[direction]
    if (!await ask(isApprovedByPush() ? '是否重新提交单据并发起审核？' : '是否重新提交单据？')) return false
    // The push has to wait for this answer: if the request rejects, the command ends here and no
    // approval is started.
    await insistOnAnswer(resubmitdoc({ appDocInfoEnum: code, docid: mid }))
    if (isApprovedByPush()) await pushForApproval({ checktype: code, docid: mid, oprateType: 0 })
    return true
  },

  /** The server may refuse and take the same request when it comes again, as often as the user wants. */
  async confirm({ mvdh }, direction) {
    let question = direction === 'rk' ? '是否已完成入库？' : '是否已完成出库？'
    // A refusal becomes the next question, and a yes to it sends the same request again. Only a
    // success, a no or an error leaves the loop.
    while (await ask(question)) {
      const { data } = await insistOnAnswer(
        rkckcomfirm({ mvdhs: [mvdh], dirction: kinds[direction].documentCode, isconfirm: true }),
      )
      if (data.status) {
        if (data.msg) await showToast(data.msg, MESSAGE_MS)
        return true
      }
      question = data.errorMsg || data.msg || '请求失败，请检查网络或联系管理员'
    }
    return false
  },

  // Goes by `hpm_id`, as the audit does, while `remove` goes by `mid`; in the detail these can be
  // two different ids.
  async revoke({ hpm_id, status }, direction) {
    if (!await ask('是否撤销单据？')) return false
    await insistOnAnswer(revokerkck({ rkcktype: kinds[direction].documentCode, mids: [signedId(hpm_id, status)] }))
    await showToast(t('成功反审核单据'), MESSAGE_MS)
    return true
  },

  async remove({ mid, status }, direction) {
    if (!await ask('是否删除单据')) return false
    // `actionsAt` offers removal without regard to the right, so it has to be checked here before
    // the request. A user without it is told so after the question, and the command yields false.
    if (!mayDo('remove', direction)) return tellNoRight('remove', direction)
    await insistOnAnswer(deleteCKRK({ rkcktype: kinds[direction].documentCode, mids: [signedId(mid, status)] }))
    await showToast(t('删除成功'), MESSAGE_MS)
    return true
  },
}

export interface Verdict {
  hasPassed: boolean
  remark: string
}

/** `checktime` is asked for at each sending. */
export async function auditDocument(
  { hpm_id, status }: ActionDocument, direction: Direction, { hasPassed, remark }: Verdict, checktime: () => string,
): Promise<void> {
  // A function rather than a value, so that `confirmAndResend` can have the body built again with
  // a new time.
  const body = (): StockDocumentAudit =>
    ({ checkstatus: hasPassed, checkmsg: remark, mids: [signedId(hpm_id, status)], checktime: checktime() })
  // Only a stock-out goes through `confirmAndResend`, where the user can insist with 强制出库; a
  // stock-in is sent by `insistOnAnswer` alone.
  const reply = direction === 'rk'
    ? (await insistOnAnswer(rkverify(body()))).data
    : await confirmAndResend(ckverify, body, { confirmText: '强制出库' })
  // A stock-out may be taken with something to say about it.
  await showToast(!reply.status && reply.errorMsg ? reply.errorMsg : t('审核成功'), MESSAGE_MS)
}

/**
 * Has words for `audit` and `remove` only. The result is the constant false, so a command can end
 * with this call; the toast is not waited for.
 */
export function tellNoRight(action: DocumentAction, direction: Direction): false {
  const name = direction === 'rk' ? '入库单' : '出库单'
  void showToast(t(`无${name}${action === 'audit' ? '审核' : '删除'}权限!`), MESSAGE_MS)
  return false
}

/** Documents that are not finished are named by their id with a minus sign. */
export function signedId(id: Id, status: number): number {
  // Id 7 becomes 7 at status 4 and -7 at status 3 or 0.
  return status === 4 ? Number(id) : -Number(id)
}
