/*
 * Creates, lists and cancels two kinds of invitation that share one store: those for colleagues,
 * and the public code that a permission group shows. `member.isPublic` tells them apart, and the
 * small functions at the end filter by it, so that the operations for one kind do not touch the
 * other. Every operation first insists on the right to manage users. Both kinds are created
 * through `invite`, which stores what the newcomer will receive together with a random code.
 * Whether an invitation still counts is asked of `isInForce` each time and not stored as a state.
 */
import { randomBytes } from 'node:crypto'
import { parseTime } from '@/platform/dates'
import { type Invitation, invitations, isInForce } from '@/service/invitations'
import { byId, timestamp, today } from '@/service/lookups'
import { insist, ok, page } from '@/service/reply'
import { insistOnUserManagement, permissionGroups, userGroups } from '@/service/userGroups'
import type { World } from '@/service/world'
import { defineOperations } from './define'

/** How long an invitation lasts, by `expiredtimetype`. */
const minutesOf: Record<string, number> = { 1: 15, 2: 30, 3: 120 }

export const invitationOperations = defineOperations({
  adduserqrcode({ query, user, world }) {
    insistOnUserManagement(user)
    const group = byId(userGroups(world), query.number('gid'))
    insist(group, '权限组不存在')
    const minutes = minutesOf[query.text('expiredtimetype')]
    // A type outside the table gives undefined and is refused here, so that the sum below has a
    // number to add. Type 2, for instance, gives 30 minutes.
    insist(minutes, '请选择邀请码有效期')
    const ckids = query.ids('ckidlist')
    // An empty list passes this test, which is how the choice of warehouses may be left out; the
    // inviter's own take its place below.
    insist(ckids.every((id) => byId(world.warehouses, id)), '仓库不存在')
    const hplxindex = query.text('hplxindex')
    insist(!hplxindex || world.trees.hplx.some(({ index }) => index === hplxindex), '货品类型不存在')

    const expires = new Date(world.now())
    // `setMinutes` carries over into hours and days: 30 minutes added at 23:50 end at 00:20 on the
    // next day.
    expires.setMinutes(expires.getMinutes() + minutes)
    const { id } = invite(world, parseTime(expires)!, {
      // Who names no warehouse gives what he has himself.
      groupId: group.id, rights: group.rights, ckids: ckids.length ? ckids : user.ckids, hplxindex,
      isPublic: false, isLy: false,
    })
    return ok({ id })
  },

  queryuserinvitation({ query, user, world }) {
    insistOnUserManagement(user)
    // `colleagueInvitations` returns a fresh array, so reversing it leaves the stored order alone.
    // New invitations are appended to the store, which puts the latest first here.
    const rows = colleagueInvitations(world).reverse().map((invitation) => ({
      id: invitation.id,
      status: isInForce(world, invitation) ? 0 : 1,
      statusDescrible: invitation.isCancelled ? '已作废' : isInForce(world, invitation) ? '有效' : '已过期',
      rightGroupName: groupName(world, invitation),
      expiredDescrible: `${invitation.expires.slice(5, 16)} 到期`,
      createDescrible: `${invitation.created.slice(5, 16)} 创建`,
      invitationDescribe: invitation.joined.length ? `已加入 ${invitation.joined.length} 人` : '暂无人加入',
    }))
    return page(rows, query)
  },

  queryuserinvitationdetail({ query, user, world }) {
    insistOnUserManagement(user)
    const invitation = byId(colleagueInvitations(world), query.number('id'))
    insist(invitation, '邀请不存在')
    const { ckids, hplxindex } = invitation.member
    return ok({
      jsondata: invitation.jsondata,
      cknameDescrible: ckids === 'all' ? '所有仓库' : ckids.map((id) => byId(world.warehouses, id)?.ckName).join(','),
      hplbName: hplxindex ? world.trees.hplx.find(({ index }) => index === hplxindex)?.name : '所有类型',
      rightGroupName: groupName(world, invitation),
      expired: `${invitation.expires.slice(5, 16)} 到期`,
      status: isInForce(world, invitation) ? 0 : 1,
      cretetime: invitation.created,
      inviteUserInfos: invitation.joined,
    })
  },

  canceluserinvitation({ query, user, world }) {
    insistOnUserManagement(user)
    // The search covers colleague invitations only, so the id of a group's public code is not
    // found and makes the next check fail.
    const chosen = query.ids('ids').map((id) => byId(colleagueInvitations(world), id))
    // The whole choice is checked before the first one is cancelled: a single expired or unknown
    // invitation leaves all the others as they were. An empty choice is refused as well.
    insist(chosen.length && chosen.every((invitation) => invitation && isInForce(world, invitation)), '邀请已失效')
    for (const invitation of chosen) invitation!.isCancelled = true
    return ok()
  },

  querypublicuserqrcode({ query, user, world }) {
    insistOnUserManagement(user)
    return ok(codeOfGroup(world, query.number('groupId')))
  },

  /** A group has one code: the new one takes the place of the old. */
  createpublicuserqrcode({ query, user, world }) {
    insistOnUserManagement(user)
    const group = byId(permissionGroups(world), query.number('groupId'))
    insist(group, '权限组不存在')
    const day = query.flag('isPermanent') ? '' : query.text('expiredTime')
    // Days written as yyyy-mm-dd sort as text in the order of time, so comparing strings is enough
    // once the pattern holds. Today is allowed, because the code then lasts until 23:59:59.
    insist(query.flag('isPermanent') || /^\d{4}-\d\d-\d\d$/.test(day) && day >= today(world), '有效期不能早于今天')
    // The old codes must be cancelled before the new one is stored; afterwards `codesOfGroup`
    // would find the new one too and cancel it at once.
    for (const older of codesOfGroup(world, group.id)) older.isCancelled = true
    // For a permanent code `day` is empty and `&&` passes the empty text on as the expiry, instead
    // of a time without a day.
    invite(world, day && `${day} 23:59:59`, {
      groupId: group.id, rights: group.rights, ckids: group.ckids, isPublic: true, isLy: true,
    })
    return ok(codeOfGroup(world, group.id))
  },
})

function invite(world: World, expires: string, member: Invitation['member']): Invitation {
  // Fifteen random bytes give exactly 20 base64 characters without padding; with the five fixed
  // signs a code is 25 characters long.
  const invitation: Invitation = {
    id: world.nextId(),
    // As on the real servers, codes hold signs that mean something else in an address.
    jsondata: `${randomBytes(15).toString('base64')}+%2B=`,
    member,
    created: timestamp(world),
    expires,
    isCancelled: false,
    joined: [],
  }
  invitations(world).push(invitation)
  return invitation
}

function colleagueInvitations(world: World): Invitation[] {
  return invitations(world).filter(({ member }) => !member.isPublic)
}

function groupName(world: World, { member }: Invitation): string {
  return byId(userGroups(world), member.groupId)?.gname ?? ''
}

function codesOfGroup(world: World, groupId: number): Invitation[] {
  // Cancelled and expired codes are included; `codeOfGroup` picks out the one in force.
  return invitations(world).filter(({ member }) => member.isPublic && member.groupId === groupId)
}

function codeOfGroup(world: World, groupId: number) {
  const invitation = codesOfGroup(world, groupId).find((code) => isInForce(world, code))
  if (!invitation) return { isVallid: false }
  const { jsondata, expires, created } = invitation
  // An empty expiry is what marks a code as permanent; its `expiredTime` is then null. Otherwise
  // the first ten characters give the day without the time.
  return {
    isVallid: true, jsondata, groupId, isPermanent: !expires, expiredTime: expires.slice(0, 10) || null, createTime: created,
  }
}
