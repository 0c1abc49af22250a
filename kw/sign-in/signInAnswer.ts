import type { SignInAnswer } from '@/kw/api/generalApi'
import type { LoginInfo } from '@/kw/api/session'
import type { HttpReply } from '@/kw/api/types'
import { loginInit, type SignInOptions } from '@/kw/application'
import { t } from '@/kw/locale'
import { showModal } from '@/platform/feedback'

type Answer = HttpReply<Partial<SignInAnswer> | undefined>

/** The session in an answer. Half a session would lock its user out, so it counts as none. */
export function sessionIn({ statusCode, data }: Answer): LoginInfo | undefined {
  const answer = data.resData
  return statusCode === 200 && answer?.access && answer.token && answer.profile ? answer as LoginInfo : undefined
}

/** Signs in with what the answer brings, under the names it brings. False when it holds no session. */
export async function enter(answer: Answer, options: SignInOptions): Promise<boolean> {
  const session = sessionIn(answer)
  if (!session) return false
  const { companyName = '', name = '' } = session.profile
  await loginInit(session, { authInfo: { companyName, userName: name, password: '' }, ...options })
  return true
}

export function refusalText({ statusCode, data }: HttpReply): string {
  if (statusCode === 500) return `服务器报错，请联系管理员,statusCode:${statusCode}`
  return data.errorMsg || data.msg || t('登录失败，请检查网络或联系管理员')
}

export async function tellRefusal(reply: HttpReply): Promise<void> {
  await showModal({ title: '提示', content: refusalText(reply), confirmText: '确定' })
}
