import { beforeEach, describe, expect, it, vi } from 'vitest'
import { showModal } from '@/platform/feedback'
import { confirmAndResend, type Question } from './confirmAndResend'
import { RequestEnded } from './http'
import type { Confirmations } from './types'

vi.mock('@/platform/feedback', () => ({ showModal: vi.fn() }))

const accepted = { status: true, resData: 7 }
const refused = (errorCode: string | number, errorMsg = `question ${errorCode}`) =>
  ({ status: false, errorCode, errorMsg, resData: 0 })

/** A server that gives these replies, one after the other, and remembers the consents it was sent. */
function server(...replies: (typeof accepted | ReturnType<typeof refused>)[]) {
  const sent: Confirmations[] = []
  const send = async (given: Confirmations) => {
    sent.push(given)
    return { statusCode: 200, data: replies[sent.length - 1]! }
  }
  return { sent, send }
}

const questions: Question[] = ['0', '2', '4']

beforeEach(() => vi.mocked(showModal).mockReset().mockResolvedValue(true))

describe('the exchange of questions and consents', () => {
  it('collects the consents of one save, and starts the next without any', async () => {
    const { sent, send } = server(refused('0'), refused(4), accepted, accepted)
    expect(await confirmAndResend(questions, send)).toBe(accepted)
    await confirmAndResend(questions, send)
    expect(sent).toEqual([{}, { isconfirm: true }, { isconfirm: true, isLimitDocComfirm: true }, {}])
  })

  it('sends only the latest consent where the server wants it so', async () => {
    const { sent, send } = server(refused('0'), refused('4'), accepted)
    await confirmAndResend(questions, send, { onlyLatest: true })
    expect(sent.at(-1)).toEqual({ isLimitDocComfirm: true })
  })

  it('sends nothing more after a no', async () => {
    const { sent, send } = server(refused('0'))
    vi.mocked(showModal).mockResolvedValue(false)
    await expect(confirmAndResend(questions, send)).rejects.toThrow(RequestEnded)
    expect(sent).toHaveLength(1)
  })

  it('shows a refusal that is no question, and takes it for one', async () => {
    const { sent, send } = server(refused('0', 'no stock'))
    await expect(confirmAndResend(['2', '4'], send)).rejects.toThrow(RequestEnded)
    expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ content: 'no stock', showCancel: false }))
    expect(sent).toHaveLength(1)
  })
})
