import { isSameId } from '@/kw/api/isSameId'
import type { Id } from '@/kw/api/types'
import type { AppUserRow } from '@/kw/api/userApi'

export interface GroupWithUsers {
  id: Id
  gname: string
  users: AppUserRow[]
  /** The signed-in account is among them. */
  isOwn: boolean
}

/** In the order of the server. The signed-in account is known by its name. */
export function groupsWithUsers(groups: readonly { id: Id, gname: string }[], users: readonly AppUserRow[], me?: string): GroupWithUsers[] {
  return groups.map(({ id, gname }) => {
    const own = users.filter(({ gid }) => isSameId(gid, id))
    return { id, gname, users: own, isOwn: own.some(({ name }) => name === me) }
  })
}
