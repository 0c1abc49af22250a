/*
 * Translates user groups between the server's fields and the form in which they are edited, and
 * splits that form into named parts that can be taken over again.
 */
import type { Id } from '@/kw/api/types'
import type { UserGroup } from '@/kw/api/userApi'
import { grantedRights, groupRights, type RightGroup, rightParts, takeRights } from './rights'

/** A user group while somebody looks at it or changes it. */
export interface EditedGroup {
  name: string
  description: string
  rights: RightGroup[]
}

/**
 * A function, because groups are changed in place: a shared object would carry one edit into the
 * next.
 */
export const emptyGroup = (): EditedGroup => ({ name: '', description: '', rights: [] })

export function readGroup({ groupname, describle, rightinfos }: UserGroup): EditedGroup {
  return { name: groupname, description: describle, rights: groupRights(rightinfos) }
}

export function groupBody(groupid: Id, { name, description, rights }: EditedGroup): UserGroup {
  // Only granted rights go out; one that was switched off is simply absent.
  return { groupid, groupname: name, describle: description, rightinfos: grantedRights(rights) }
}

/** What several administrators can change independently of each other. */
export function groupParts({ name, description, rights }: EditedGroup): Record<string, unknown> {
  // Names of rights are JSON lists, so none can collide with `name` or `description`.
  return { name, description, ...rightParts(rights) }
}

export function takeParts(group: EditedGroup, parts: Record<string, unknown>): void {
  group.name = String(parts.name ?? '')
  group.description = String(parts.description ?? '')
  // A right that `parts` does not mention is switched off.
  takeRights(group.rights, parts)
}
