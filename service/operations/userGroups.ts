/*
 * Lists, shows, adds, changes and deletes user groups. A group's rights are one text with a "1" at
 * the index of each right that is given; the detail query unfolds it into a row per right, and
 * `groupIn` folds such rows back. Users carry their own copy of that text, so an edit has to hand
 * it on to the members.
 */
import { rights, rightsText } from '@/service/data/rights'
import { byId } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { insist, ok, page } from '@/service/reply'
import { insistOnUserManagement, membersOf, type UserGroup, userGroups } from '@/service/userGroups'
import type { World } from '@/service/world'
import { defineOperations } from './define'

export const userGroupOperations = defineOperations({
  querygroupUser: ({ query, world }) => page(userGroups(world).map(({ id, gname }) => ({ id, gname })), query),

  /** With every right there is; for a new group (-1) none of them is given. */
  appusergroupdeatil({ query, user, world }) {
    insistOnUserManagement(user)
    const groupid = query.number('groupid')
    const group = byId(userGroups(world), groupid)
    insist(group || groupid === -1, '用户组不存在')
    return ok({
      groupid, groupname: group?.gname ?? '', describle: group?.describle ?? '',
      rightinfos: rights.map(({ index, group: groupname, name: rightname }) => ({
        groupname, rightname, isright: group?.rights[index] === '1', rightkey: `right${index}`, rightindex: index,
      })),
    })
  },

  addappusergroup({ query, user, world }) {
    insistOnUserManagement(user)
    userGroups(world).push({ id: world.nextId(), ...groupIn(world, query) })
    return ok()
  },

  editappusergroup({ query, user, world }) {
    insistOnUserManagement(user)
    const group = byId(userGroups(world), query.number('groupid'))
    insist(group, '用户组不存在')
    // The group's own id lets it keep its name. Assigning into the existing object preserves its
    // id and its place in the list.
    Object.assign(group, groupIn(world, query, group.id))
    // `member.rights` is a copy made when the account was saved; without this step the members
    // would keep the former rights.
    for (const member of membersOf(world, group)) member.rights = group.rights
    return ok()
  },

  /** One front end sends the bare list of ids. */
  delusergroup({ body, query, user, world }) {
    insistOnUserManagement(user)
    const ids = Array.isArray(body) ? body.map(Number) : query.ids('ids')
    const groups = userGroups(world)
    // Checks the whole request before the first removal, so that an unknown group or one with
    // members leaves the list as it was.
    for (const id of ids) {
      const group = byId(groups, id)
      insist(group, '用户组不存在')
      insist(membersOf(world, group).length === 0, '用户组下还有用户，不能删除')
    }
    for (const id of ids) groups.splice(groups.findIndex((group) => group.id === id), 1)
    return ok()
  },
})

function groupIn(world: World, query: Parameters, id?: number): Omit<UserGroup, 'id'> {
  const gname = query.text('groupname').trim()
  insist(gname, '用户组名称不能为空')
  insist(!userGroups(world).some((group) => group.gname === gname && group.id !== id), '用户组名称已存在')
  // Takes rows as `appusergroupdeatil` sends them and keeps the given ones: with `isright` on the
  // indexes 3 and 7 only, the text is built from 3 and 7. A right that the client leaves out is
  // thereby withdrawn.
  const granted = query.list<{ isright: boolean, rightindex: number }>('rightinfos').filter(({ isright }) => isright)
  return { gname, describle: query.text('describle'), rights: rightsText(...granted.map(({ rightindex }) => Number(rightindex))) }
}
