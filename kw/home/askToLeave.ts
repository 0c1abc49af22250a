/*
 * Signs out only once the user has agreed to the question.
 */
import { signOut } from '@/kw/application'
import { t } from '@/kw/locale'
import { ask } from '@/kw/locale/dialogs'

export async function askToLeave(): Promise<void> {
  if (await ask(`${t('退出登录')}${t('？')}`, '退出登录')) signOut()
}
