import { t } from '@/kw/locale'
import { ask } from '@/kw/locale/dialogs'
import { RequestEnded } from './requestEnded'
import type { Operation, Question } from './operation'
import type { ApiReply, Confirmations } from './types'

/** The field with which the same request says yes to a question. */
const consents: Record<Question, keyof Confirmations> = {
  /** Not enough stock. */
  '0': 'isconfirm',
  /** Whatever else the server wants to be sure of. */
  '2': 'isinsertdoccomfirm',
  /** A limit would be exceeded. */
  '4': 'isLimitDocComfirm',
  /** More than was ordered. */
  '-2': 'isorderadd',
  /** A second item of the same name. */
  '-6': 'isHpRepatePromptComfirm',
}

/**
 * Sends a form until the server takes it. Where the operation asks one of its questions, the user answers, and with a
 * yes the form goes out again with that consent. Every call starts without any: what the user agreed to for one
 * document says nothing about the next. `body` is asked for at each sending, and may ask the user in turn.
 *
 * Gives the reply of the request that was accepted, or the refusal that the operation hands back. Everything else (a
 * no, another refusal, no answer at all) ends here as with every request: the user knows, and the screen stays as it was.
 */
export async function confirmAndResend<Result, Body extends object>(
  operation: Operation<Result, Body>,
  body: () => Body | Promise<Body>,
  { onlyLatest = false, confirmText = '确定', spelling = {}, figures }: {
    /** Some servers want to hear only the latest answer. */
    onlyLatest?: boolean
    /** What saying yes is called. */
    confirmText?: string
    /** Fields that this operation calls by another name. */
    spelling?: Partial<Record<Question, string>>
    /** Finds out what the question is about by now: colleagues may have been faster. */
    figures?: () => Promise<string>
  } = {},
): Promise<ApiReply<Result>> {
  const send = operation as (body: Body & Confirmations) => ReturnType<typeof operation>
  let given: Confirmations = {}
  for (;;) {
    const { data } = await send({ ...await body(), ...given })
    const question = operation.asks.find((code) => code === String(data.errorCode))
    if (data.status || !question) return data
    const text = t(data.errorMsg || data.msg || '请求失败，请检查网络或联系管理员')
    // The question stands also where they do not arrive.
    const news = await figures?.().catch(() => '')
    if (!await ask([text, news].filter(Boolean).join('\n'), confirmText)) throw new RequestEnded()
    given = { ...onlyLatest ? {} : given, [spelling[question] ?? consents[question]]: true }
  }
}
