import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import type { SignInAnswer } from './generalApi'
import { RequestEnded } from './requestEnded'
import { type LoginInfo, recognised } from './session'
import type { ApiReply, HttpReply } from './types'

export type SignInReply = HttpReply<Partial<SignInAnswer> | string | undefined>

/** The session in an answer. Half a session would lock its user out, so it counts as none. */
export function sessionIn({ statusCode, data }: SignInReply): LoginInfo | undefined {
  const answer = recordIn(data)
  return statusCode === 200 && answer?.access && answer.token && answer.profile ? recognised(answer as LoginInfo) : undefined
}

/** Says why a sign-in brought no session, and ends it the way every refused request ends. */
export async function tellRefusal(reply: SignInReply): Promise<never> {
  await tell(refusalText(reply))
  throw new RequestEnded()
}

export function refusalText({ statusCode, data }: SignInReply): string {
  if (statusCode === 500) return `服务器报错，请联系管理员,statusCode:${statusCode}`
  return recordIn(data)?.errorMsg || data.errorMsg || data.msg || t('登录失败，请检查网络或联系管理员')
}

function recordIn({ resData }: ApiReply<Partial<SignInAnswer> | string | undefined>): Partial<SignInAnswer> | undefined {
  return typeof resData === 'object' ? resData : undefined
}
