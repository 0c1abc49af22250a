/*
 * Signs people in by phone number, in one step or two. An answer with a session ends the matter;
 * otherwise its error code decides whether a screen for choosing an organisation or a role opens,
 * or the refusal is shown. The second step sends a key together with the chosen organisation.
 */
import { type Organisation, phonelogin } from '@/kw/api/generalApi'
import { tellRefusal } from '@/kw/api/signInAnswer'
import { whileHere } from '@/kw/application'
import { loadingWhile } from '@/platform/feedback'
import { openWithPhoneKey } from './confirmedPhone'
import { enter } from './enter'

const SEVERAL_ORGANISATIONS = '10087'
const UNKNOWN_NUMBER = '10086'

/** `code` is what the platform gave for the confirmed phone number. */
export async function signInByPhone(code: string): Promise<void> {
  const reply = await whileHere(loadingWhile('登录中', phonelogin({ token: code, tokenIdentity: 5 })))
  if (await enter(reply)) return

  const { errorCode, resData } = reply.data
  // With several organisations `resData` is an object holding the list and the key; for an unknown
  // number it is taken as the key itself.
  if (String(errorCode) === SEVERAL_ORGANISATIONS && typeof resData === 'object') {
    const { companies = [], key = '' } = resData
    openWithPhoneKey('/pageC/register/companyList/companyList', key, { companies })
  } else if (String(errorCode) === UNKNOWN_NUMBER) {
    openWithPhoneKey('/pageC/register/role/role', String(resData ?? ''))
  } else {
    await tellRefusal(reply)
  }
}

export async function signInToOrganisation({ companyname, companyid }: Organisation, key: string): Promise<void> {
  const request = phonelogin({ companyName: companyname, companyid, token: key, tokenIdentity: 6 })
  const reply = await whileHere(loadingWhile('登录中', request))
  if (!await enter(reply)) await tellRefusal(reply)
}
