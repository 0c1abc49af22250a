/*
 * Supplies the user group screens with the operations, questions and toasts of a host app; the
 * kind of change alone picks the text, and the group and the reply are left unused.
 */
import { showModal, showToast } from '@/platform/feedback'
import { leaveHostedScreen } from '@/platform/hostBridge'
import type { UserGroupEnvironment } from '@/user-groups/environment'
import { userGroupApi } from '../operations'

const TOAST_TIME = 2000

const texts = {
  add: { question: '确定新增吗?', success: '新增成功' },
  change: { question: '确定修改吗?', success: '修改成功' },
  remove: { question: '确定要删除吗?', success: '删除成功' },
}

/** How a host app keeps user groups. */
export const userGroupEnvironment: UserGroupEnvironment = {
  api: userGroupApi,
  lookUp: leaveHostedScreen,
  confirm: (change) => showModal({ content: texts[change].question, showCancel: true }),
  // The toast's promise has to be returned, since the screen closes when it ends.
  tellSuccess: (change) => showToast(texts[change].success, TOAST_TIME),
  hintTime: TOAST_TIME,
}
