/*
 * Tells the user that the account lacks a right, without making the caller wait for the dialog.
 */
import { t } from '@/kw/locale'
import { showModal } from '@/platform/feedback'

export function tellNoRight(): void {
  void showModal({ title: t('提示'), content: t('当前账号无此权限'), confirmText: t('确定') })
}
