import { readStored } from '@/platform/storage'
import { sessionExpired } from './http'
import { get } from './operation'
import { RequestEnded } from './requestEnded'
import { readSession } from './session'
import { settings } from './settings'
import type { Id } from './types'
import { api } from './urls'
import { send } from './wire'

export interface PrintTemplate {
  fileName: string
  /** Of a page, in millimetres. */
  width?: number | string | null
}

export const querytemplate = get<
  { templates?: PrintTemplate[] | null }, { dirc: 2, type: number, isApp: true }
>('querytemplate')

/** The pages of a document as the server has drawn them: their addresses. */
export async function appprintdatatoimage(question: { mid: Id, type: number, fileName: string }): Promise<string[]> {
  return readPages(await ask(settings.baseUrl + api.appprintdatatoimage, question))
}

/** The service of a company that prints without templates. Its `Data` is a list of page addresses, too. */
export async function queryPrintService(
  address: string, question: { mid: Id, sob: string, user: string, act: string },
): Promise<{ size: string, pages: string[] } | { refusal: string }> {
  const answer = await ask(address, question) as { Status?: unknown, Message?: unknown, Data?: unknown }
  const message = String(answer.Message ?? '')
  if (String(answer.Status) !== '1') return { refusal: message || '请求失败，请检查网络或联系管理员' }
  return { size: message, pages: readPages(parse(String(answer.Data))) }
}

/** These two answer in no envelope. */
async function ask(address: string, question: object): Promise<unknown> {
  const headers = {
    Authorization: `Bearer ${readSession()?.access ?? ''}`, 'Accept-Language': readStored<string>('language') ?? 'zh_CN',
  }
  const answer = await send(address, { method: 'GET', data: question, headers })
  // A service of the company may refuse for reasons of its own.
  if (answer?.statusCode === 401 && address.startsWith(settings.baseUrl)) throw sessionExpired()
  if (answer?.statusCode !== 200) throw new RequestEnded({ answered: false })
  return parse(answer.text)
}

function parse(text: string): unknown {
  try {
    const value: unknown = JSON.parse(text)
    if (value && typeof value === 'object') return value
  } catch {
    // Whoever asks can ask again.
  }
  throw new RequestEnded({ answered: false })
}

/** In place of its pages, a server may say why there are none. */
function readPages(value: unknown): string[] {
  if (Array.isArray(value)) return value.map(String)
  const { msg, errorMsg } = value as { msg?: string, errorMsg?: string }
  throw new RequestEnded({ refusal: msg || errorMsg || undefined, isTold: false })
}
