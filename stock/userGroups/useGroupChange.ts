import type { Ref } from 'vue'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { showModal, showToast } from '@/platform/feedback'
import { useSaveLock } from '@/platform/saving'

const TOAST_TIME = 2000

interface Change {
  question: string
  send: () => Promise<unknown>
  success: string
  /** What closes, once the success has been read. */
  close: () => void
}

/** What is done with a user group: asked about, sent and told. */
export function useGroupChange(): { saving: Ref<boolean>, carryOut: (change: Change) => Promise<void> } {
  const { saving, save } = useSaveLock()

  async function carryOut({ question, send, success, close }: Change): Promise<void> {
    if (saving.value || !await showModal({ content: `${question}?`, showCancel: true })) return
    await save(async () => {
      await insistOnAnswer(send())
      await showToast(success, TOAST_TIME)
      close()
    })
  }

  return { saving, carryOut }
}

/** A name of blanks is none. Tells the user. */
export function hasName({ name }: { name: string }): boolean {
  if (name.trim()) return true
  void showToast('用户组名称不能为空', TOAST_TIME)
  return false
}
