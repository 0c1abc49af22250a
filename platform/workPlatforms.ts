import { copyText } from './device'
import { showOverlay, showToast } from './feedback'
import { translate } from './translate'

/** What the platforms that can host the client do for it, and what a browser does in their place. */

/** WeCom runs the client in a browser of its own, in which some things have other names. */
export function isInWeCom(): boolean {
  return /wxwork/i.test(navigator.userAgent)
}

/** The person's phone number, given by the platform; nothing when the person refuses. A browser asks for it. */
export async function confirmPhone(): Promise<{ phone: string } | undefined> {
  const { default: PhoneConfirmation } = await import('./PhoneConfirmation.vue')
  return showOverlay<{ phone: string }>(PhoneConfirmation)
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

/** WeCom's contact picker. Nothing when the person cancels; outside WeCom there are no contacts. */
export async function pickPeople(selectedIds: string[]): Promise<WeComPerson[] | undefined> {
  if (!weCom()) {
    await showToast(translate('请在企业微信中选择成员'), 2000)
    return undefined
  }
  const reply = await invokeWeCom('selectCorpGroupContact', {
    fromDepartmentId: 0,
    mode: 'multi',
    type: ['user'],
    selectedOpenUserIds: selectedIds,
  })
  const result = typeof reply.result === 'string' ? JSON.parse(reply.result) : reply.result
  return result?.userList
}

/** WeCom's page where an administrator sets who may see the app. Gives the failure, if there is one. */
export async function openAppManagement(): Promise<{ errCode: string } | undefined> {
  if (!weCom()) return { errCode: '-1' }
  const reply = await invokeWeCom('openAppManage', {})
  return reply.err_msg?.endsWith(':ok') ? undefined : { ...reply, errCode: String(reply.errCode ?? reply.err_msg) }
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
