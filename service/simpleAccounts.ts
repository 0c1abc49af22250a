import { byId } from './lookups'
import { type PermissionGroup, permissionGroups } from './userGroups'
import { defineTable, type User, type World } from './world'

/** Whether people whom no permission group has are kept out. */
export const outsiders = defineTable(() => ({ areForbidden: false }))

/** The group that names the person, else his department, else the one whose invitation he has followed. */
export function groupOfAccount(world: World, { name, depid, groupId }: User): PermissionGroup | undefined {
  const groups = permissionGroups(world)
  return groups.find(({ people }) => people.some((person) => person.name === name))
    ?? groups.find(({ departments }) => departments.some(({ id }) => id === depid))
    ?? byId(groups, groupId)
    ?? (outsiders(world).areForbidden ? undefined : groups.find(({ isDefault }) => isDefault))
}

/** Everybody has what his group may do from now on. */
export function followGroups(world: World): void {
  for (const account of world.users.filter(({ isPublic, isLy }) => isPublic && isLy)) {
    const group = groupOfAccount(world, account)
    if (group) Object.assign(account, { rights: group.rights, ckids: group.ckids })
  }
}
