/*
 * Gives the user group screens their requests, questions and messages in one object. What is asked
 * before a change depends on the rights ticked at that moment, whereas the company setting that
 * hides rights is read once, when the object is made.
 */
import { addappusergroup, appusergroupdeatil, delusergroup, editappusergroup } from '@/kw/api/userApi'
import { companySettings } from '@/kw/company/company'
import { rights } from '@/kw/company/rights'
import { MESSAGE_MS } from '@/kw/components/recordActions'
import { t } from '@/kw/locale'
import { ask, tell } from '@/kw/locale/dialogs'
import { openScreen } from '@/platform/navigation'
import type { UserGroupEnvironment } from '@/user-groups/environment'
import { grantedRights } from '@/user-groups/rights'

const questions = { add: '确定新增吗', change: '确定修改吗', remove: '确定删除吗' }
/** For servers that say nothing. */
const successes = { add: '添加成功', change: '修改成功', remove: '删除成功' }

const MONEY = '财务相关'

/** How the full client keeps user groups. `isOwn`: the user is a member, and a change concerns him, too. */
export function useUserGroupEnvironment(isOwn: boolean): UserGroupEnvironment {
  const { isQuantityOnly } = companySettings()
  return {
    api: { appusergroupdeatil, addappusergroup, editappusergroup, delusergroup },
    lookUp: () => openScreen('/pageA/userManage/userManage'),
    async confirm(change, group) {
      // Looks at the rights as they would be saved, not at those the user has now.
      const isLockedOut = !grantedRights(group.rights).some(({ rightindex }) => rightindex === rights.manageUsers)
      const warnings = isOwn && change === 'change'
        ? [...isLockedOut ? ['保存后您将无法再管理用户'] : [], '此操作需要重新登录']
        : []
      // Each piece is translated by itself and then joined. For one's own group without user
      // management, both warnings come before the question; for another group the question stands
      // alone.
      return ask(`${[...warnings, questions[change]].map(t).join(t('，'))}?`)
    },
    // An empty text counts as none, so the next one is tried.
    tellSuccess: (change, { msg, errorMsg }) => tell(msg || errorMsg || successes[change]),
    hintTime: MESSAGE_MS,
    // Compares with the untranslated name of the group of rights.
    hides: (groupOfRights) => isQuantityOnly && groupOfRights === MONEY,
  }
}
