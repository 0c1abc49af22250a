import { tellOnce } from './http'
import { RequestEnded } from './requestEnded'

/**
 * For a question without whose answer the user cannot go on, and for what is done behind the screens: says so when no answer came.
 * What holds the screens does so by itself, all else ends quietly.
 */
export async function insistOnAnswer<T>(request: Promise<T>): Promise<T> {
  try {
    return await request
  } catch (error) {
    if (error instanceof RequestEnded && !error.isTold) {
      void tellOnce(error.refusal ?? '请求失败，请检查网络或联系管理员')
    }
    throw error
  }
}
