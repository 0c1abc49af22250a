import type { MaybeRefOrGetter } from 'vue'
import { lookAfterFailure } from '@/kw/api/requestEnded'
import { tell } from '@/kw/locale/dialogs'
import { areWatermarked, type ImageItem } from '@/kw/pictures'
import { useClose, useSaved } from '@/platform/navigation'
import { useSaveLock } from '@/platform/saving'
import { fetchRoadsOfForms } from './roadsOfForms'
import { useLostAnswer } from './useLostAnswer'

interface Sending<Reply> {
  /** Tells the user what is missing. */
  isComplete?: () => boolean | Promise<boolean>
  /** New ones need watermarks where the company wants them. */
  pictures?: () => ImageItem[]
  /** Ends when the server has stored it, with all that it asks on the way. */
  send: () => Promise<Reply>
  /** Reads anew what the form tells of stock and open quantities. The server has refused them. */
  renew?: () => unknown
  /** Goes on behind the screens. */
  storePictures?: (reply: Reply) => Promise<unknown>
  /** Said when it is stored. */
  done?: string
  /** What follows, in place of closing the form. */
  goOn?: (reply: Reply) => unknown
}

interface ChangedRecord {
  /** Brings in what others have changed since it was read. */
  merge: () => Promise<void>
  lookUp?: undefined
  kind?: undefined
}

interface NewRecord {
  merge?: () => Promise<void>
  /**
   * Shows the list in which a new record stands once it is stored. Where the answer to its save was lost, the user looks
   * there before it is sent again: it would be stored twice. Whatever only changes a record can be sent again.
   */
  lookUp: (() => unknown) | undefined
  /** What it is, by any name: should the form close without an answer, the next one of the same kind says so. */
  kind: MaybeRefOrGetter<string | undefined>
}

type Saving<Reply> = Sending<Reply> & (ChangedRecord | NewRecord)

/** How a form is saved, from the tap on its button until it has closed: two taps make one record. */
export function useSave<Reply>({ isComplete, pictures, merge, send, renew, storePictures, done, goOn, lookUp, kind }: Saving<Reply>) {
  const close = useClose()
  const noteSaved = useSaved()
  const { saving, lockWhile } = useSaveLock()
  let isChecking = false
  const { isUnanswered, mayRepeat, answered } = useLostAnswer(lookUp, kind)
  void fetchRoadsOfForms()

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
    return (await isComplete?.() ?? true) && await areWatermarked(pictures?.() ?? []) && mayRepeat()
  }

  async function carryOut(): Promise<void> {
    await merge?.()
    await answered(() => lookAfterFailure(send(), (failure) => failure.answered && renew?.()), async (reply) => {
      noteSaved()
      void storePictures?.(reply)
      if (done) await tell(done)
      if (goOn) await goOn(reply)
      else close()
    })
  }

  return { saving, save, isUnanswered }
}
