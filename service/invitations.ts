import type { Cloud } from './cloud'
import { timestamp } from './lookups'
import { defineTable, type User, type World } from './world'

export interface Invitation {
  id: number
  /** The code in the QR picture. */
  jsondata: string
  /** What those who accept it become. */
  member: Pick<User, 'groupId' | 'rights' | 'ckids' | 'hplxindex' | 'isPublic' | 'isLy'>
  created: string
  /** Local time; empty for one that stays in force. */
  expires: string
  isCancelled: boolean
  joined: { name: string; phoneno: string; inviteTime: string }[]
}

/** Of ordinary colleagues and of simple accounts alike. */
export const invitations = defineTable<Invitation[]>(() => [])

export function isInForce(world: World, { expires, isCancelled }: Invitation): boolean {
  return !isCancelled && (!expires || timestamp(world) < expires)
}

/** A code alone must lead to its company: whoever brings it is not signed in yet. */
export function findInvitation(cloud: Cloud, jsondata: string): { world: World; invitation: Invitation } | undefined {
  for (const world of cloud.worlds) {
    const invitation = invitations(world).find((entry) => entry.jsondata === jsondata)
    if (invitation) return { world, invitation }
  }
}
