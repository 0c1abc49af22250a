import { copyText } from './device'
import { loadingWhile, type ModalOptions, showOverlay, showToast } from './feedback'
import { parsePhoneNumber, plainPhoneNumber } from './textParsers'
import { translate } from './translate'

/** What the platforms that can host the client do for it, and what a browser does in their place. */

/** WeCom runs the client in a browser of its own, in which some things have other names. */
export function isInWeCom(): boolean {
  return /wxwork/i.test(navigator.userAgent)
}

/**
 * What proves the person's phone number to the server; nothing when the person refuses. A platform that knows the number
 * confirms it by one tap and gives a one-time code. In a browser the number is typed.
 */
export async function confirmPhone(): Promise<{ code: string } | undefined> {
  const { wx } = window as unknown as { wx?: Partial<PhonePlatform> }
  if (typeof wx?.getPhoneNumber === 'function') {
    const { code } = await new Promise<{ code?: string }>((resolve) => wx.getPhoneNumber!({ complete: resolve }))
    return code ? { code } : undefined
  }
  return askFor({
    options: {
      title: translate('授权手机号'),
      content: translate('请输入您的手机号，用于登录和注册'),
      confirmText: translate('允许'),
      cancelText: translate('拒绝'),
    },
    placeholder: translate('输入手机号'),
    type: 'tel',
    read(text) {
      const code = parsePhoneNumber(plainPhoneNumber(text))
      return code ? { code } : undefined
    },
    fault: translate('手机号码错误'),
  })
}

interface PhonePlatform {
  getPhoneNumber: (request: { complete: (reply: { code?: string }) => void }) => void
}

/** Hands a link to one of the client's screens to a chat: by the phone's own share list, else by the clipboard. */
export async function shareToWeChat({ title, path }: { title: string, path: string }): Promise<void> {
  const url = `${window.location.href.split(/[?#]/, 1)[0]}#${path}`
  if (typeof navigator.share === 'function') {
    // Refused when the person closes the list.
    await navigator.share({ title, url }).catch(() => undefined)
    return
  }
  const isCopied = await copyText(`${title}\n${url}`)
  await showToast(translate(isCopied ? '链接已复制，请在微信中粘贴发送' : '当前浏览器不支持分享'), 2000)
}

export interface WeComPerson {
  openUserId?: string
  id?: string
}

/** WeCom's contact picker. Nothing when the person cancels. A browser has no contacts: their accounts are typed. */
export async function pickPeople(selectedIds: string[]): Promise<WeComPerson[] | undefined> {
  if (!weCom()) return askForAccounts()
  const reply = await invokeWeCom('selectCorpGroupContact', {
    fromDepartmentId: 0,
    mode: 'multi',
    type: ['user'],
    selectedOpenUserIds: selectedIds,
  })
  const result = typeof reply.result === 'string' ? JSON.parse(reply.result) : reply.result
  return result?.userList
}

function askForAccounts(): Promise<WeComPerson[] | undefined> {
  return askFor({
    options: { title: translate('选择成员'), content: translate('请输入企业微信账号，多个账号用逗号分隔') },
    placeholder: translate('输入账号'),
    read(text) {
      const ids = text.split(/[,，、\s]+/).filter(Boolean)
      return ids.length ? ids.map((id) => ({ id })) : undefined
    },
    fault: translate('请输入账号'),
  })
}

/** WeCom's page where an administrator sets who may see the app. Gives the failure, if there is one. */
export async function openAppManagement(): Promise<{ errCode: string } | undefined> {
  if (!weCom()) return { errCode: '-1' }
  const reply = await invokeWeCom('openAppManage', {})
  return reply.err_msg?.endsWith(':ok') ? undefined : { ...reply, errCode: String(reply.errCode ?? reply.err_msg) }
}

interface DingTalk {
  biz?: { contact?: { complexChoose?: (request: object) => void } }
}

function dingTalk(): DingTalk | undefined {
  return (window as unknown as { dd?: DingTalk }).dd
}

export function hasDingTalkContacts(): boolean {
  return typeof dingTalk()?.biz?.contact?.complexChoose === 'function'
}

/** DingTalk's contact picker, for one person. Nothing when nobody was chosen. */
export function pickDingTalkPerson(pickedUsers: string[]): Promise<{ id: string, name: string } | undefined> {
  return new Promise((resolve) => dingTalk()!.biz!.contact!.complexChoose!({
    title: translate('选择人员'),
    multiple: false,
    limitTips: translate('单次最多选择1000人'),
    maxUsers: 1000,
    pickedUsers,
    disabledUsers: [],
    permissionType: 'GLOBAL',
    responseUserOnly: true,
    onSuccess({ users = [] }: { users?: { userId: string, name: string }[] }) {
      const [user] = users
      resolve(user && { id: user.userId, name: user.name })
    },
    onFail: () => resolve(undefined),
  }))
}

interface Question<T> {
  options: ModalOptions
  placeholder: string
  type?: 'text' | 'tel'
  read: (text: string) => T | undefined
  fault: string
}

/** Stands for what only a platform knows. */
async function askFor<T>(question: Question<T>): Promise<T | undefined> {
  const { default: TypedAnswer } = await loadingWhile('', import('./TypedAnswer.vue'))
  return showOverlay<T>(TypedAnswer, question)
}

interface WeComReply {
  err_msg?: string
  errCode?: number | string
  result?: string | { userList?: WeComPerson[] }
}

interface WeCom {
  invoke: (name: string, request: object, answer: (reply: WeComReply) => void) => void
}

function weCom(): WeCom | undefined {
  const { wx } = window as unknown as { wx?: Partial<WeCom> }
  return typeof wx?.invoke === 'function' ? wx as WeCom : undefined
}

function invokeWeCom(name: string, request: object): Promise<WeComReply> {
  return new Promise((resolve) => weCom()!.invoke(name, request, resolve))
}
