import { ref } from 'vue'
import { RequestEnded } from '@/kw/api/requestEnded'
import { t } from '@/kw/locale'
import { showChoice } from '@/platform/feedback'
import { storeDrafts, useDraft } from '@/platform/navigation'

/**
 * For new records: one whose answer was lost may be stored, and would be there twice if it was sent again. `lookUp` shows
 * the list in which it then stands; without one, sending again does no harm.
 */
export function useLostAnswer(lookUp?: () => unknown) {
  /** Phones may drop the page meanwhile, and the filled form comes back. */
  const isUnanswered = ref(false)
  useDraft('unanswered', isUnanswered, { isEntry: false })

  async function mayRepeat(): Promise<boolean> {
    if (!isUnanswered.value) return true
    const isWanted = await showChoice({
      title: t('提示'),
      content: t('上次提交后没有收到答复，可能已经保存成功。请先查看，以免重复。'),
      confirmText: t('继续提交'), cancelText: t('查看'), showCancel: true,
    })
    if (isWanted === false) {
      lookUp?.()
      isUnanswered.value = false
    }
    return Boolean(isWanted)
  }

  async function answered<Reply>(send: () => Promise<Reply>): Promise<Reply> {
    isUnanswered.value = lookUp !== undefined
    await storeDrafts()
    try {
      const reply = await send()
      isUnanswered.value = false
      return reply
    } catch (error) {
      if (error instanceof RequestEnded && error.answered) isUnanswered.value = false
      throw error
    }
  }

  return { isUnanswered, mayRepeat, answered }
}
