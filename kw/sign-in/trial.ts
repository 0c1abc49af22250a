import { settings } from '@/kw/api/settings'
import { login } from '@/kw/application'
import { showChoice } from '@/platform/feedback'

/** Tells that the trial company forgets what is entered there; people enter it all the same, or `register`. */
export async function offerTrial(register: () => void): Promise<void> {
  const wantsCompany = await showChoice({
    title: '温馨提示',
    content: '您登录的是体验账号，仅供快速体验功能，数据会定期删除还原，如需要保存数据，请前往注册。',
    showCancel: true,
    cancelText: '继续体验',
    confirmText: '立即注册',
  })
  if (wantsCompany) register()
  else if (wantsCompany === false) await login(settings.trialAccount)
}
