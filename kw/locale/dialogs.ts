import { type ModalOptions, showModal } from '@/platform/feedback'
import { t, wordFor } from '.'

/** Shows a text to be read. Like the caption of its button it goes through the dictionary. */
export async function tell(text: string, buttonText = '确定'): Promise<void> {
  await showModal({ title: t('提示'), content: t(text), confirmText: t(buttonText), showCancel: false })
}

/** True when the user agrees; `yes` is what that is called. */
export function ask(text: string, yes = '确定', options?: Pick<ModalOptions, 'isOfAnyScreen'>): Promise<boolean> {
  return showModal({
    title: t('提示'), content: t(text), confirmText: wordFor(text, yes), cancelText: wordFor(text, '取消'), showCancel: true, ...options,
  })
}
