/*
 * Keeps the groups from which users get their rights, in two tables for each company: one for
 * ordinary users, one for simple accounts. `defineTable` seeds a table when it is first asked for
 * and hands out the same array from then on, so changes to it last. Seeding the user groups also
 * writes `groupId` into the users, on which `membersOf` relies.
 */
import { allRights, keeperRights, noRights, operatorRights, rightsText, simpleAccountRights } from './data/rights'
import { insistOnRight } from './lookups'
import { defineTable, type User, type World } from './world'

/** What ordinary users may do. */
export interface UserGroup {
  id: number
  gname: string
  describle: string
  rights: string
}

/** The same for simple accounts, which exist outside the system's list of users. */
export interface PermissionGroup {
  id: number
  groupName: string
  isDefault: boolean
  rights: string
  ckids: number[] | 'all'
  /** Its members, beside those who have joined by its code. */
  people: { id: number; name: string }[]
  departments: { id: number; name: string }[]
}

/** Whoever was there before belongs to the group with his rights. */
export const userGroups = defineTable<UserGroup[]>((world) => {
  const groups = seedGroups(world)
  for (const user of world.users) {
    // A group that is already set stays. The rights must match as a whole string: a user who
    // differs from every group in a single right gets 0 and is a member of none.
    if (!user.isPublic) user.groupId ||= groups.find(({ rights }) => rights === user.rights)?.id ?? 0
  }
  return groups
})

const seedGroups = (world: World): UserGroup[] => [
  { gname: '管理员', describle: '全部权限', rights: allRights },
  { gname: '仓管员', describle: '出入库、盘点与调拨', rights: keeperRights },
  { gname: '采购员', describle: '采购订单与供应商', rights: rightsText(9, 20, 21, 22, 30, 70, 71, 72, 158, 160, 187, 191) },
  { gname: '财务', describle: '查看金额与统计', rights: rightsText(9, 20, 25, 30, 40, 72, 82, 110, 120, 122, 124, 160, 162, 170, 171) },
  { gname: '操作员', describle: '日常出入库', rights: operatorRights },
  { gname: '访客', describle: '尚未分配权限', rights: noRights },
].map((group) => ({ id: world.nextId(), ...group }))

/** Simple accounts belong to permission groups. */
export function membersOf(world: World, { id }: UserGroup): User[] {
  return world.users.filter(({ isPublic, groupId }) => !isPublic && groupId === id)
}

/**
 * A new company starts with the default group only. The list is built before it is filtered, so
 * even then a first warehouse has to exist.
 */
export const permissionGroups = defineTable<PermissionGroup[]>((world) => [
  { groupName: '默认权限组', isDefault: true, rights: rightsText(...simpleAccountRights), ckids: 'all' as const },
  { groupName: '车间领料', isDefault: false, rights: rightsText(90, 91, 198), ckids: [world.warehouses[0]!.id] },
  { groupName: '门店申领', isDefault: false, rights: rightsText(90, 91), ckids: 'all' as const },
].filter(({ isDefault }) => isDefault || !world.isNew).map((group) => ({ id: world.nextId(), people: [], departments: [], ...group })))

/**
 * The number of a right, not a missing value: it is the first character of `rights`.
 */
export const MANAGE_USERS = 0

export function insistOnUserManagement(user: User): void {
  insistOnRight(user, MANAGE_USERS)
}
