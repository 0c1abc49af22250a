import { verifydingdingchecksend } from '@/kw/api/docHistoryApi'
import type { ApiReply } from '@/kw/api/types'
import { isSwitchedOn } from '@/kw/company/company'
import { ask, tell } from '@/kw/locale/dialogs'
import { isInWeCom } from '@/platform/workPlatforms'

type PushedDocument = Parameters<typeof verifydingdingchecksend>[0]

export function isApprovedByPush(): boolean {
  return isSwitchedOn('钉钉审核', '全局参数')
}

/** Where the company approves documents on its work platform: offers to hand this one over. True when it was. */
export async function offerApprovalPush(document: PushedDocument): Promise<boolean> {
  if (!isApprovedByPush()) return false
  const isWanted = await ask(isInWeCom() ? '是否发起企业微信审核?' : '是否发起钉钉审核?')
  if (isWanted) await pushForApproval(document)
  return isWanted
}

/** Tells what became of a changed document and offers it to the approval. It is saved, so its form closes in any case. */
export async function finishChange(
  { msg, errorMsg }: Pick<ApiReply, 'msg' | 'errorMsg'>, document: Omit<PushedDocument, 'oprateType'>, close: () => void,
): Promise<void> {
  await tell(msg || errorMsg || '修改成功')
  await offerApprovalPush({ ...document, oprateType: 1 }).finally(close)
}

export async function pushForApproval(document: PushedDocument): Promise<void> {
  await verifydingdingchecksend(document)
  await tell('成功推送')
}
