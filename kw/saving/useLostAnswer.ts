import { type MaybeRefOrGetter, ref, toValue } from 'vue'
import { RequestEnded } from '@/kw/api/requestEnded'
import { t } from '@/kw/locale'
import { showChoice } from '@/platform/feedback'
import { storeDrafts, useDraft } from '@/platform/navigation'
import { forgetLoss, rememberLoss } from './lostAnswers'

/**
 * For new records: one whose answer was lost may be stored, and would be there twice if it was sent again. So the user is asked
 * before each further try, until one is stored or the form closes. `lookUp` shows the list in which it then stands; without one,
 * sending again does no harm. Forms that close without an answer leave the question to the next one of the same `kind`.
 */
export function useLostAnswer(lookUp?: () => unknown, kind?: MaybeRefOrGetter<string | undefined>) {
  /** Under this name the question is left behind. */
  const nameNow = () => lookUp && toValue(kind)
  /** Phones may drop the page meanwhile, and the filled form comes back. */
  const isUnanswered = ref(false)
  useDraft('unanswered', isUnanswered, { isEntry: false })

  async function mayRepeat(): Promise<boolean> {
    const name = nameNow()
    if (name && forgetLoss(name)) isUnanswered.value = true
    if (!isUnanswered.value) return true
    const looksFirst = await showChoice({
      title: t('提示'),
      content: t('上次提交后没有收到答复，可能已经保存成功。请先查看，以免重复。'),
      confirmText: t('查看'), cancelText: t('继续提交'), showCancel: true,
    })
    if (looksFirst) lookUp?.()
    return looksFirst === false
  }

  /** `goOn` is what follows on the answer: should the page go before the form has closed, it comes back filled in. */
  async function answered<Reply>(send: () => Promise<Reply>, goOn?: (reply: Reply) => unknown): Promise<Reply> {
    const wasUnanswered = isUnanswered.value
    isUnanswered.value = lookUp !== undefined
    const name = nameNow()
    if (name) rememberLoss(name)
    await storeDrafts()
    // What a phone without network is to send never leaves it.
    const isOffline = !navigator.onLine
    let isStored = false
    try {
      const reply = await send()
      isStored = true
      if (name) forgetLoss(name)
      await goOn?.(reply)
      isUnanswered.value = false
      return reply
    } catch (error) {
      if (error instanceof RequestEnded && (error.answered || isOffline)) {
        if (name) forgetLoss(name)
        // What was refused is not stored. An earlier one may be.
        isUnanswered.value = wasUnanswered && !isStored
      }
      throw error
    }
  }

  return { isUnanswered, mayRepeat, answered }
}
