import { sessionIn, type SignInReply } from '@/kw/api/signInAnswer'
import { loginInit, type SignInOptions } from '@/kw/application'

/** Signs in with what the answer brings, under the names it brings. False when it holds no session. */
export async function enter(reply: SignInReply, options: SignInOptions = {}): Promise<boolean> {
  const session = sessionIn(reply)
  if (!session) return false
  const { companyName = '', name = '' } = session.profile
  await loginInit(session, { authInfo: { companyName, userName: name, password: '' }, ...options })
  return true
}
