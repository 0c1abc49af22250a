import { login as requestSignIn, loginBehind } from '@/kw/api/generalApi'
import { isExpiry } from '@/kw/api/http'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { type AuthInfo, launchState, readAuthInfo } from '@/kw/api/launchState'
import { RequestEnded } from '@/kw/api/requestEnded'
import {
  accountOf, changeProfile, type LoginInfo, personIn, readProfile, readSession, removeSession, resumeSession, storeSession,
  type UserProfile, watchAccount,
} from '@/kw/api/session'
import { settings } from '@/kw/api/settings'
import { sessionIn, tellRefusal } from '@/kw/api/signInAnswer'
import { refreshCompanySettings, settingRows } from '@/kw/company/company'
import { isRequisitioner } from '@/kw/company/rights'
import { activeLanguage, setLanguage } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { takeHostSession } from '@/kw/session/hostedSession'
import { deviceLanguage, deviceModel, isFullScreenModel } from '@/platform/device'
import { digest } from '@/platform/digest'
import { loadingWhile } from '@/platform/feedback'
import { expectHostCalls, publishToHost } from '@/platform/hostBridge'
import { beginWork, forgetWork, hasWork, openScreen, preloadScreen, relaunch, rememberScreen, type ScreenAddress, setAside } from '@/platform/navigation'
import { clearStored, readStored, removeStored, store } from '@/platform/storage'

interface Credentials {
  companyName: string
  userName: string
  password: string
}

export interface SignInOptions {
  /** "share" follows an invitation and ends on the joined screen. */
  mode?: 'login' | 'share'
  authInfo?: AuthInfo
  /** The account set that was chosen; its names head the screens from now on. */
  accountSet?: AccountSetNames
}

export interface AccountSetNames {
  companyName: string
  accountName: string
}

const STANDARD_TAX_RATE = 13
/** What stays when somebody else signs in. */
const OF_THE_DEVICE = ['language', 'corpId', 'offsetNum']
/** What stays, too, when the same person changes to another account set: their names, and how he has arranged his screens. */
const OF_THE_PERSON = [
  'companyName', 'accountName', 'companyNameLast', 'accountNameLast', 'tempMenuList', 'stock', 'order', 'customer', 'isShowTips',
]
const CHINESE = 'zh_CN'
const HOME = '/pages/index/index'
const REQUISITION_HOME = '/pageA/public/public'

export async function launch(query: Record<string, string>): Promise<void> {
  keepTaxRate()
  publishToHost({ userInfo: takeHostSession })
  expectHostCalls(['getHpid', 'getType', 'getTypeIos', 'getMvdh', 'getShipmentId', 'getPermissionGroupsId', 'getPermissionGroupsIdIOS'])
  watchAccount(startAnew)
  if (query.corpId) store('corpId', query.corpId)
  launchState.corpId = readStored('corpId') ?? readAuthInfo().corpId ?? ''
  removeStored('BluetoothPrint')
  launchState.isFullSucreen = isFullScreenModel(deviceModel())
  void goOnWithPictures()
  // The next sign-in decides it anew, and a company with one language has none to choose.
  await setLanguage(readSession() && readStored('language') || CHINESE)
}

/** Those that an earlier run of the client could not store in time wait for their account. */
async function goOnWithPictures(): Promise<void> {
  if (!readSession()) return
  const { resumePictures } = await import('@/kw/pictures/savePictures')
  await resumePictures()
}

/** Account sign-in. The outcome shows in navigation or in a dialog. */
export async function login({ companyName, userName, password }: Credentials): Promise<void> {
  const request = digest(password + settings.passwordSalt).then((digested) => {
    const answer = requestSignIn({ companyName, userName, password: digested })
    // The first screen is fetched while the server checks the password.
    void preloadScreen(HOME)
    return answer
  })
  const reply = await whileHere(loadingWhile('登录中', request))
  const session = sessionIn(reply) ?? await tellRefusal(reply)
  await loginInit(session, { authInfo: { companyName, userName } })
}

/** An answer to a sign-in counts only as long as the screen that asked for it is there. */
export async function whileHere<T>(request: Promise<T>): Promise<T> {
  const isHere = rememberScreen()
  const reply = await request
  if (!isHere()) throw new RequestEnded()
  return reply
}

/**
 * Completes every kind of sign-in: a refused account leaves no trace on the device, and an accepted one finds none of the
 * former.
 */
export async function loginInit(answer: LoginInfo, options: SignInOptions = {}): Promise<void> {
  const { profile } = answer
  if (isRefused(profile)) {
    await tell('当前账号无使用权限，请联系管理员')
    return
  }
  if (personIn(readProfile()) !== personIn(profile)) clearStored(...OF_THE_DEVICE, ...options.accountSet ? OF_THE_PERSON : [])
  if (options.accountSet) keepAccountSet(options.accountSet)
  keepTaxRate()
  if (options.authInfo) store('authInfo', { ...options.authInfo, corpId: launchState.corpId || undefined })
  storeSession(answer)
  store('profile', profile)
  void goOnWithPictures()
  if (profile.isStartMultilingual) await useDeviceLanguage()
  else store('language', activeLanguage())
  const isReminded = launchState.transactionObj && !isRequisitioner()
  const isHomeHidden = isReminded || hasWork()
  if (isHomeHidden && settingRows().length === 0) await fetchSettings(options)
  if (options.mode === 'share' && !isRequisitioner()) beginWork('/pageC/guideApp/guideApp')
  else beginWork(firstScreen())
  if (isReminded) openScreen('/pageC/reminder/reminder')
}

/**
 * The first screen asks for the company's settings, unless another one opens in its place or over it. They are missing where somebody
 * else has used the phone. Without them nobody is signed in, and his work goes on waiting for him.
 */
async function fetchSettings({ authInfo }: SignInOptions): Promise<void> {
  try {
    await insistOnAnswer(loadingWhile('', refreshCompanySettings()))
  } catch (error) {
    removeSession()
    relaunch('/pageC/login/login', { companyName: authInfo?.companyName, userName: authInfo?.userName })
    throw error
  }
}

/** Of the session whose server wants a password for a newer profile. Who asks again and again in vain may be locked out. */
let refusedToken: string | undefined

/**
 * What the company works with by now stands in the profile, which only a sign-in brings. False: the user has to sign in
 * himself. Without an answer, or when something has changed meanwhile, the profile stays marked as outdated.
 */
export async function renewProfile(): Promise<boolean | undefined> {
  const token = readSession()?.token
  if (token === refusedToken) return false
  const account = accountOf(readSession())
  const { companyName, name, outdatedAt } = readProfile()
  const reply = await loginBehind({ companyName, userName: name, ...readAuthInfo(), password: '', isapp: true }).catch(() => undefined)
  const session = reply && sessionIn(reply)
  const isAnswered = reply && (session || reply.data.status !== undefined || isExpiry(reply.statusCode))
  if (!isAnswered || accountOf(readSession()) !== account) return undefined
  if (!session || accountOf(session) !== account) {
    refusedToken = token
    changeProfile({ outdatedAt: undefined })
    return false
  }
  // The server may have ended the former one.
  storeSession(session)
  if (readProfile().outdatedAt !== outdatedAt) return undefined
  store('profile', session.profile)
  return true
}

export function signOut(): void {
  forgetWork()
  removeSession()
  clearStored(...OF_THE_DEVICE)
  relaunch('/pageC/login/login')
}

/** Nothing on the screens belongs to the account of the other tab. */
async function startAnew(): Promise<void> {
  await tell('账号已在其他页面切换或退出，请重新进入')
  setAside()
  resumeSession()
  beginWork(firstScreen())
}

/** Where back leads when nothing lies below. */
export function firstScreen(): ScreenAddress {
  if (!readSession()) return '/pages/empty/empty'
  return isRequisitioner() ? `${REQUISITION_HOME}?hiden=true` : HOME
}

function isRefused(profile: UserProfile): boolean {
  if (!profile.isPublic) return false
  return !profile.isLy || (!profile.isHavePulicCkRight && Boolean(profile.isPubLicUserSeting))
}

/** The names in use until now stay under keys of their own. */
function keepAccountSet({ companyName, accountName }: AccountSetNames): void {
  for (const [key, name] of Object.entries({ companyName, accountName })) {
    const previous = readStored(key)
    if (previous) store(`${key}Last`, previous)
    store(key, name)
  }
}

async function useDeviceLanguage(): Promise<void> {
  const language = deviceLanguage()
  const code = /^en\b/.test(language) ? 'en_US' : language
  store('language', code)
  await setLanguage(code)
}

/** 0 is a rate. */
function keepTaxRate(): void {
  if (readStored('taxRate') == null) store('taxRate', STANDARD_TAX_RATE)
}
