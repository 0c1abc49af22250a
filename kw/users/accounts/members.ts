import type { Id } from '@/kw/api/types'
import type { PermissionGroupRow } from '@/kw/api/userApi'

/** Who belongs to a permission group, by himself or with his department. */
export interface Member {
  kind: 'person' | 'department'
  id: Id
  name: string
}

export function membersOf({ employReponseInfos, depReponseInfos }: Partial<PermissionGroupRow>): Member[] {
  return [
    ...(employReponseInfos ?? []).map(({ employId, employName }) => ({ kind: 'person', id: employId, name: employName }) as const),
    ...(depReponseInfos ?? []).map(({ depId, depName }) => ({ kind: 'department', id: depId, name: depName }) as const),
  ]
}

/** Several administrators can add and remove members at the same time. */
export function memberParts(members: readonly Member[]): Record<string, Member> {
  return Object.fromEntries(members.map((member) => [`${member.kind} ${member.id}`, member]))
}
