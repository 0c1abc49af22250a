/*
 * Offers to push a document for approval: it checks the company's setting, asks the user, sends
 * the document and then reports success.
 */
import { verifydingdingchecksend } from '@/kw/api/docHistoryApi'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { companySetting } from '@/kw/components/company'
import { t } from '@/kw/locale'
import { showModal } from '@/platform/feedback'
import { isInWeCom } from '@/platform/workPlatforms'

/** Where the company approves documents on its work platform: offers to hand this one over. */
export async function offerApprovalPush(document: Parameters<typeof verifydingdingchecksend>[0]): Promise<void> {
  // Any value but the text "1" ends this silently, before a question appears.
  if (companySetting('钉钉审核', '全局参数') !== '1') return
  const isWanted = await showModal({
    title: t('提示'),
    content: t(isInWeCom() ? '是否发起企业微信审核?' : '是否发起钉钉审核?'),
    confirmText: t('确定'),
    cancelText: t('取消'),
    showCancel: true,
  })
  if (!isWanted) return
  // A rejection here reaches the caller, and the success message is skipped.
  await insistOnAnswer(verifydingdingchecksend(document))
  await showModal({ title: t('提示'), content: t('成功推送'), confirmText: t('确定') })
}
