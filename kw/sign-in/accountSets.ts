import type { SignInAnswer } from '@/kw/api/generalApi'
import { readAuthInfo } from '@/kw/api/launchState'
import { signInOnceMore } from '@/kw/api/operation'
import { readProfile, readSession } from '@/kw/api/session'
import { sessionIn, tellRefusal } from '@/kw/api/signInAnswer'
import type { Id } from '@/kw/api/types'
import { type AccountSetNames, loginInit, whileHere } from '@/kw/application'
import { t } from '@/kw/locale'
import { loadingWhile } from '@/platform/feedback'
import { relaunch } from '@/platform/navigation'

export interface AccountSet extends AccountSetNames {
  id: Id
  /** 1 = ready to be entered. */
  useStatus: number
}

/** The running session proves who asks; a password is neither kept nor needed. */
const changeAccount = signInOnceMore<SignInAnswer>('gettoken_3_0')

/**
 * Signs the user in to another account set and starts over on its first screen. When the server refuses, the running
 * session stays as it is and the sign-in screen asks for the password of the chosen set; so it does without a session.
 */
export async function switchAccountSet({ companyName, accountName }: AccountSetNames): Promise<void> {
  const userName = readAuthInfo().userName || readProfile().name || ''
  const askForPassword = () => relaunch('/pageC/login/login', { companyName, userName })
  if (!readSession()) return askForPassword()
  const request = changeAccount({ companyName, userName, password: '', isapp: true })
  const reply = await whileHere(loadingWhile(t('切换中'), request))
  const session = sessionIn(reply)
    ?? await tellRefusal(reply).finally(askForPassword)
  await loginInit(session, { authInfo: { companyName, userName }, accountSet: { companyName, accountName } })
}

/** Signs a requisition account in as a full one. Where it is none, the server says so and everything stays. */
export async function enterFullClient(): Promise<void> {
  const { userid, name = '', companyName: ownCompany = '' } = readProfile()
  const { companyName = ownCompany, userName = name } = readAuthInfo()
  const request = changeAccount({ companyName, userName, userid, password: '', ispublic: false, isapp: true })
  const reply = await whileHere(loadingWhile(t('切换中'), request))
  await loginInit(sessionIn(reply) ?? await tellRefusal(reply), { authInfo: { companyName, userName } })
}
