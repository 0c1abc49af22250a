/*
 * Checks the loop in which a form is sent, questioned and sent again, by looking at both ends: the
 * bodies that reach a fake server and the texts that reach the dialog. The real `post` runs in
 * between, so its sorting of refusals into questions, handed back ones and final ones is tested
 * too.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { showModal } from '@/platform/feedback'
import { confirmAndResend } from './confirmAndResend'
import { RequestEnded } from './requestEnded'
import { post } from './operation'
import { storeSession } from './session'
import type { Confirmations } from './types'

// The user's answer is whatever `showModal` resolves to, and the work runs without a loading sign.
vi.mock('@/platform/feedback', () => ({ showModal: vi.fn(), loadingWhile: (_: string, work: unknown) => work }))

const accepted = { status: true, resData: 7 }
const refused = (errorCode: string | number, errorMsg = `question ${errorCode}`) =>
  ({ status: false, errorCode, errorMsg, resData: 0 })

/** An operation whose server gives these replies, one after the other, and remembers the consents it was sent. */
function server(...replies: (typeof accepted | ReturnType<typeof refused>)[]) {
  const sent: Confirmations[] = []
  // The code '-2' is left out on purpose of the test below: it has a consent field, but this
  // operation does not ask it, so it ends the save.
  const operation = post<number, object>('addck', { asks: ['0', '2', '4'], handsBack: ['5'] })
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    sent.push(JSON.parse(body))
    // The body has just been added, so the first request gets the first reply, the second the
    // next.
    return Response.json(replies[sent.length - 1]!)
  })
  return { sent, operation }
}

const body = () => ({})

// The reset also clears the recorded dialogs, so each test sees only its own. The user says yes
// unless a test decides otherwise.
beforeEach(() => {
  vi.mocked(showModal).mockReset().mockResolvedValue(true)
  storeSession({ token: 't', access: 'a', WebUrl: 'https://company.example', profile: {} })
})

describe('the exchange of questions and consents', () => {
  it('collects the consents of one save, and starts the next without any', async () => {
    // One code is a text and the other a number, since servers send both and they are compared as
    // text. The fourth reply serves the second save, whose body must be empty again.
    const { sent, operation } = server(refused('0'), refused(4), accepted, accepted)
    expect(await confirmAndResend(operation, body)).toEqual(accepted)
    await confirmAndResend(operation, body)
    expect(sent).toEqual([{}, { isconfirm: true }, { isconfirm: true, isLimitDocComfirm: true }, {}])
  })

  it('sends only the latest consent where the server wants it so', async () => {
    const { sent, operation } = server(refused('0'), refused('4'), accepted)
    await confirmAndResend(operation, body, { onlyLatest: true })
    expect(sent.at(-1)).toEqual({ isLimitDocComfirm: true })
  })

  it('says beside the question what it is about by now, where that can be found out', async () => {
    // The figures are fetched anew for each question. When the second attempt fails, its question
    // still appears, without an added line.
    const figures = vi.fn().mockResolvedValueOnce('螺丝：剩余需求量 3').mockRejectedValueOnce(new RequestEnded({ answered: false }))
    await confirmAndResend(server(refused('0'), refused('4'), accepted).operation, body, { figures })
    expect(vi.mocked(showModal).mock.calls.map(([{ content }]) => content)).toEqual(['question 0\n螺丝：剩余需求量 3', 'question 4'])
  })

  it('sends nothing more after a no', async () => {
    const { sent, operation } = server(refused('0'))
    vi.mocked(showModal).mockResolvedValue(false)
    await expect(confirmAndResend(operation, body)).rejects.toThrow(RequestEnded)
    expect(sent).toHaveLength(1)
  })

  it.each([
    ['that is none of the questions is shown and ends', '-2', true],
    ['that the operation hands back comes to the caller', '5', false],
  ])('a refusal %s', async (_, code, isShown) => {
    const { operation } = server(refused(code, 'no stock'))
    const saved = confirmAndResend(operation, body)
    if (isShown) await expect(saved).rejects.toThrow(RequestEnded)
    else expect(await saved).toMatchObject({ status: false, errorCode: code })
    expect(vi.mocked(showModal).mock.calls.map(([dialog]) => dialog.content)).toEqual(isShown ? ['no stock'] : [])
  })
})
