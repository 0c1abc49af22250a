import { verifydingdingchecksend } from '@/kw/api/docHistoryApi'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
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

export async function pushForApproval(document: PushedDocument): Promise<void> {
  await insistOnAnswer(verifydingdingchecksend(document))
  await tell('成功推送')
}
