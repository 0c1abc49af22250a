import { t } from '@/kw/locale'
import { showModal } from '@/platform/feedback'
import { RequestEnded } from './http'

/**
 * For requests after which people believe that something is done, such as a save: says so when no answer came. Other
 * requests end quietly then.
 */
export async function insistOnAnswer<T>(request: Promise<T>): Promise<T> {
  try {
    return await request
  } catch (error) {
    if (error instanceof RequestEnded && !error.answered) {
      void showModal({ title: t('提示'), content: t('请求失败，请检查网络或联系管理员'), confirmText: t('确定') })
    }
    throw error
  }
}
