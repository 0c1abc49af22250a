import { tell } from '@/kw/locale/dialogs'
import { RequestEnded } from './requestEnded'

/**
 * For requests after which people believe that something is done, such as a save: says so when no answer came. Other
 * requests end quietly then.
 */
export async function insistOnAnswer<T>(request: Promise<T>): Promise<T> {
  try {
    return await request
  } catch (error) {
    if (error instanceof RequestEnded && !error.isTold) {
      void tell('请求失败，请检查网络或联系管理员')
    }
    throw error
  }
}
