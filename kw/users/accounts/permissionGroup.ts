import { isSameId } from '@/kw/api/isSameId'
import type { Id } from '@/kw/api/types'
import type { PermissionGroup, PermissionGroupEntry, RightInfo } from '@/kw/api/userApi'
import { t } from '@/kw/locale'
import { type RightGroup, rightParts, takeRights } from '@/user-groups/rights'

/** What simple accounts may do, while it is set up. */
export interface EditedPermissions {
  name: string
  rights: RightGroup[]
  /** Otherwise in the chosen ones alone. */
  isEverywhere: boolean
  warehouses: Id[]
}

const OTHER = '其他权限'

/** The server's order stays, in two lists. */
export function permissionLists(rights: RightInfo[]): RightGroup[] {
  const isOther = ({ groupname }: RightInfo) => groupname === OTHER
  return [
    { name: t('功能'), rights: rights.filter((right) => !isOther(right)) },
    { name: t(OTHER), rights: rights.filter(isOther) },
  ].filter(({ rights }) => rights.length > 0)
}

export function readPermissions({ groupName, rights, ckReponseInfos }: PermissionGroup): EditedPermissions {
  const ids = (ckReponseInfos ?? []).map(({ ckId }) => ckId)
  const isEverywhere = Number(ids[0]) === -1
  return { name: groupName, rights: permissionLists(rights), isEverywhere, warehouses: isEverywhere ? [] : ids }
}

/** `all` are the ids of all warehouses, in the order in which they are shown. */
export function permissionsBody({ name, rights, isEverywhere, warehouses }: EditedPermissions, all: Id[]): PermissionGroupEntry {
  return {
    addPublicUserEnum: 2,
    publicUserCkEnum: isEverywhere ? -1 : 1,
    rightGroupName: name,
    ...isEverywhere ? {} : { ckids: all.filter((id) => warehouses.some((chosen) => isSameId(chosen, id))) },
    rights: rights.flatMap((list) => list.rights),
  }
}

/** What several administrators can change independently of each other. */
export function permissionParts({ name, isEverywhere, warehouses, rights }: EditedPermissions): Record<string, unknown> {
  return { name, warehouses: isEverywhere || warehouses, ...rightParts(rights) }
}

export function takeParts(group: EditedPermissions, { name, warehouses, ...rights }: Record<string, unknown>): void {
  group.name = String(name ?? '')
  group.isEverywhere = warehouses === true
  if (!group.isEverywhere) group.warehouses = warehouses as Id[]
  takeRights(group.rights, rights)
}
