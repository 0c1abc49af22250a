import { ref } from 'vue'
import { RequestEnded } from '@/kw/api/requestEnded'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { areWatermarked, type ImageItem } from '@/kw/pictures'
import { showChoice } from '@/platform/feedback'
import { useClose, useDraft } from '@/platform/navigation'
import { useSaveLock } from '@/platform/saving'

interface Saving<Reply> {
  /** Tells the user what is missing. */
  isComplete?: () => boolean | Promise<boolean>
  /** New ones need watermarks where the company wants them. */
  pictures?: () => ImageItem[]
  /** Of a stored record: brings in what others have changed since it was read. */
  merge?: () => Promise<void>
  /** Ends when the server has stored it, with all that it asks on the way. */
  send: () => Promise<Reply>
  /** Goes on behind the screens. */
  storePictures?: (reply: Reply) => Promise<unknown>
  /** Said when it is stored. */
  done?: string
  /** What follows, in place of closing the form. */
  goOn?: (reply: Reply) => unknown
  /**
   * Shows the list in which a new record stands once it is stored. Where the answer to its save was lost, the user looks
   * there before it is sent again: it would be stored twice. Whatever only changes a record can be sent again.
   */
  lookUp?: () => unknown
}

/** How a form is saved, from the tap on its button until it has closed: two taps make one record. */
export function useSave<Reply>({ isComplete, pictures, merge, send, storePictures, done, goOn, lookUp }: Saving<Reply>) {
  const close = useClose()
  const { saving, save: lockWhile } = useSaveLock()
  let isChecking = false
  /** Sent, and never answered. Phones may drop the page meanwhile, and the filled form comes back. */
  const isUnanswered = ref(false)
  useDraft('unanswered', isUnanswered)

  async function save(): Promise<void> {
    if (isChecking || saving.value) return
    isChecking = true
    try {
      if (await isReady()) await lockWhile(carryOut)
    } finally {
      isChecking = false
    }
  }

  async function isReady(): Promise<boolean> {
    return (await isComplete?.() ?? true) && await areWatermarked(pictures?.() ?? []) && (!isUnanswered.value || mayRepeat())
  }

  async function mayRepeat(): Promise<boolean> {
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

  async function carryOut(): Promise<void> {
    await merge?.()
    const reply = await answered(send)
    void storePictures?.(reply)
    if (done) await tell(done)
    if (goOn) await goOn(reply)
    else close()
  }

  async function answered(request: () => Promise<Reply>): Promise<Reply> {
    isUnanswered.value = lookUp !== undefined
    try {
      const reply = await request()
      isUnanswered.value = false
      return reply
    } catch (error) {
      isUnanswered.value &&= error instanceof RequestEnded && !error.answered
      throw error
    }
  }

  return { saving, save, isUnanswered }
}
