import { ask, tell } from '@/kw/locale/dialogs'
import { RequestEnded } from './http'
import { insistOnAnswer } from './insistOnAnswer'
import type { ApiReply, Confirmations, HttpReply } from './types'

/** Refusals that are questions, by error code, and the field with which the same request says yes. */
const consents = {
  /** Not enough stock. */
  '0': 'isconfirm',
  /** Whatever else the server wants to be sure of. */
  '2': 'isinsertdoccomfirm',
  /** A limit would be exceeded. */
  '4': 'isLimitDocComfirm',
  /** More than was ordered. */
  '-2': 'isorderadd',
  /** A second goods of the same name. */
  '-6': 'isHpRepatePromptComfirm',
} as const satisfies Record<string, keyof Confirmations>

export type Question = keyof typeof consents

/**
 * Sends a form until the server takes it. Where the server asks one of the `questions`, the user answers, and with a
 * yes the form goes out again with that consent. Every call starts without any: what the user agreed to for one
 * document says nothing about the next.
 *
 * Gives the reply of the request that was accepted. Everything else (a no, a refusal, no answer at all) ends here as
 * with every request: the user knows, and the screen stays as it was.
 */
export async function confirmAndResend<Result>(
  questions: readonly Question[],
  send: (given: Confirmations) => Promise<HttpReply<Result>>,
  { onlyLatest = false, confirmText = '确定' }: {
    /** Some servers want to hear only the latest answer. */
    onlyLatest?: boolean
    /** What saying yes is called. */
    confirmText?: string
  } = {},
): Promise<ApiReply<Result>> {
  let given: Confirmations = {}
  for (;;) {
    const { data } = await insistOnAnswer(send(given))
    if (data.status) return data
    const question = questions.find((code) => code === String(data.errorCode))
    const text = data.errorMsg || data.msg || '请求失败，请检查网络或联系管理员'
    if (!question) await tell(text)
    if (!question || !await ask(text, confirmText)) throw new RequestEnded(true)
    given = { ...onlyLatest ? {} : given, [consents[question]]: true }
  }
}
