/*
 * Manages the permission groups of simple accounts: which rights and warehouses a group has, which
 * people and departments belong to it, and which accounts are switched on. Groups live in the
 * table behind `permissionGroups` and are changed in place. `groupIn` checks the input for both
 * adding and updating, and `rightRows` and `warehousesOfGroup` turn a group back into what the
 * client shows. Each method that changes a group, an account or the general setting calls
 * `followGroups` afterwards, and a new one has to do the same.
 */
import { rights, rightsText, simpleAccountRights } from '@/service/data/rights'
import { byId, contains, warehouseName } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { insist, ok, page } from '@/service/reply'
import { followGroups, outsiders } from '@/service/simpleAccounts'
import { insistOnUserManagement, type PermissionGroup, permissionGroups } from '@/service/userGroups'
import type { World } from '@/service/world'
import { defineOperations } from './define'

/**
 * Right indexes that the client lists under a second heading.
 */
const others = [165, 198]

/**
 * `granted` holds one character for each right, at the position of its index: right 165 is granted
 * if `granted[165]` is '1'. Without an argument all rows come out as not granted, which suits the
 * form for a new group.
 */
function rightRows(granted = '') {
  return rights.filter(({ index }) => simpleAccountRights.includes(index)).map(({ index, name }) => ({
    groupname: others.includes(index) ? '其他权限' : '功能', rightname: name, rightkey: `right${index}`, rightindex: index,
    isright: granted[index] === '1',
  }))
}

function warehousesOfGroup(world: World, { ckids }: PermissionGroup) {
  // The id -1 stands for all warehouses, as `publicUserCkEnum` does in `groupIn`.
  if (ckids === 'all') return [{ ckId: -1, ckName: '所有仓库' }]
  return ckids.map((ckId) => ({ ckId, ckName: warehouseName(world, ckId) }))
}

/**
 * Checks the request and returns the fields of a group without storing them. `stored` is the group
 * being updated and is left out of the duplicate checks; for a new group it is undefined.
 */
function groupIn(world: World, query: Parameters, stored?: PermissionGroup) {
  const all = permissionGroups(world)
  const groupName = query.text('rightGroupName') || stored?.groupName || '默认权限组'
  // A stored group stays default or not, whatever is sent. A new one is the default if the request
  // has no name parameter, and there can be only one.
  const isDefault = stored?.isDefault ?? !query.has('rightGroupName')
  insist(!isDefault || stored || !all.some((group) => group.isDefault), '默认权限组已存在')
  insist(!all.some((group) => group !== stored && group.groupName === groupName), '权限组名称已存在')
  const isEverywhere = query.number('publicUserCkEnum') === -1
  const ckids = query.ids('ckids')
  // `every` is true for an empty list, so the length is checked as well.
  insist(isEverywhere || ckids.length > 0 && ckids.every((id) => byId(world.warehouses, id)), '请勾选仓库')
  const granted = query.list<{ isright: boolean, rightkey: string }>('rights').filter(({ isright }) => isright)
  // Reverses the keys made by `rightRows`: 'right165' becomes 165. Rights that simple accounts may
  // not have are dropped without an error.
  const indexes = granted.map(({ rightkey }) => Number(rightkey.replace('right', ''))).filter((index) => simpleAccountRights.includes(index))
  return { groupName, isDefault, ckids: isEverywhere ? 'all' as const : ckids, rights: rightsText(...indexes) }
}

export const simpleAccountOperations = defineOperations({
  appgetpublicsetting: ({ world }) => ok({ isPublcSet: outsiders(world).areForbidden }),

  settingpulicuser({ query, user, world }) {
    insistOnUserManagement(user)
    outsiders(world).areForbidden = query.flag('issetingpublicuser')
    followGroups(world)
    return ok()
  },

  querypulicuser: ({ query, world }) => page(permissionGroups(world).map((group) => ({
    id: group.id, groupName: group.groupName, isDefault: group.isDefault, ckReponseInfos: warehousesOfGroup(world, group),
    employReponseInfos: group.people.map(({ id, name }) => ({ employId: id, employName: name })),
    depReponseInfos: group.departments.map(({ id, name }) => ({ depId: id, depName: name })),
  })), query),

  bindpublicuserright: () => ok({ rows: rightRows() }),

  updatepublicuerrightinit({ query, user, world }) {
    insistOnUserManagement(user)
    const group = byId(permissionGroups(world), query.number('groupId'))
    insist(group, '权限组不存在')
    return ok({ groupName: group.groupName, rights: rightRows(group.rights), ckReponseInfos: warehousesOfGroup(world, group) })
  },

  addpulicuser({ query, user, world }) {
    insistOnUserManagement(user)
    // A new group starts with nobody in it; `bindpublicuseradndep` fills it.
    permissionGroups(world).push({ id: world.nextId(), people: [], departments: [], ...groupIn(world, query) })
    followGroups(world)
    return ok()
  },

  updatepulicuser({ query, user, world }) {
    insistOnUserManagement(user)
    const group = byId(permissionGroups(world), query.number('id'))
    insist(group, '权限组不存在')
    // `groupIn` returns neither people nor departments, so the members survive the update.
    Object.assign(group, groupIn(world, query, group))
    followGroups(world)
    return ok()
  },

  /** Everybody belongs to one group. */
  bindpublicuseradndep({ query, user, world }) {
    insistOnUserManagement(user)
    const groups = permissionGroups(world)
    const group = byId(groups, query.number('id'))
    insist(group, '权限组不存在')
    const people = query.list<{ employId: number, employName: string }>('employInfos')
      .map(({ employId, employName }) => ({ id: Number(employId), name: employName }))
    const departments = query.list<{ depId: number, depName: string }>('depInfos')
      .map(({ depId, depName }) => ({ id: Number(depId), name: depName }))
    // The lists replace the group's members instead of adding to them. If person 7 is in group A
    // and is sent for group B, A loses 7, and whoever was in B but is not sent drops out of it.
    for (const other of groups) {
      other.people = other.people.filter(({ id }) => !people.some((person) => person.id === id))
      other.departments = other.departments.filter(({ id }) => !departments.some((department) => department.id === id))
    }
    Object.assign(group, { people, departments })
    followGroups(world)
    return ok()
  },

  querypublicuserinfo({ query, user, world }) {
    insistOnUserManagement(user)
    const rows = world.users
      .filter(({ isPublic, isLy }) => isPublic && isLy === query.flag('isStart'))
      .filter(({ name, phoneNo }) => contains(query.text('useridOrName'), name, phoneNo))
      .map(({ id, name, isLy }) => ({ id, userName: name, startStatus: isLy ? '启用' : '停用' }))
    return page(rows, query)
  },

  bulkpublicuserstartorstop({ query, user, world }) {
    insistOnUserManagement(user)
    for (const { id, isStart } of query.list<{ id: number, isStart: boolean }>('publicUserStartOrStopRequests')) {
      const account = byId(world.users, Number(id))
      // Users without `isPublic` cannot be switched on or off here.
      insist(account?.isPublic, '账号不存在')
      account.isLy = Boolean(isStart)
    }
    followGroups(world)
    return ok()
  },
})
