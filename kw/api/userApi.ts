import { get, post } from './operation'
import type { Code, Id, PagedResult, Paging, Rows, WarehouseName } from './types'

// Users

export interface AppUserRow {
  id: Id
  gid: Id
  /** Account name. */
  name: string
  name1?: string | null
  /** Path of the picture below the picture storage. */
  icon?: string | null
  picid?: Id | null
  isstop?: boolean | number
  gname?: string | null
  /** Kinds of goods the user is restricted to, and their name. */
  hplxindex?: string | null
  hplbname?: string | null
  /** Warehouses the user is restricted to. */
  cknames?: string[] | null
}

export const getallappUser = get<Rows<AppUserRow>>('getallappUser')
/** The ids that are taken. */
export const getuserid = get<Rows>('getuserid')

export interface StoredUser {
  id: Id
  name: string
  phoneno?: string | null
  gid: Id
  gname?: string | null
  /** The type of goods he looks after; without one, all. */
  hplxindex?: string | null
  hplxname?: string | null
  /** Ids, joined by commas; without any, he may use all warehouses. */
  ckidlist?: string | null
  /** The employee whose account it is. */
  eid?: Id | null
  employeename?: string | null
  icon?: string | null
}

export interface UserBody {
  ckidlist: Id[]
  gid: Id
  hplxindex: string
  /** As typed. An empty one changes nothing. */
  password: string
  phoneno: string
  username: string
  employeename: string
  eid: Id
}

export const edituserinit = get<{ data: StoredUser }, { userid: Id }>('edituserinit')
/** `isSetPwd` 1: with the password, 2: without any. */
export const adduser_1_3 = post<unknown, UserBody & { userid: '', isSetPwd: 1 | 2 }>('adduser_1_3')
export const edituser_1_2 = post<unknown, UserBody & { id: Id }>('edituser_1_2')
export const startOrStopUsers = post<unknown, { opratetype: 1 | 2, userids: Id[] }>('startOrStopUsers', { isBehind: true })
/** The server takes the ids as a JSON text inside the body. */
export const deleteUser = post<unknown, Id[]>('deleteUser', {
  form: (ids) => ({ data: { jsondata: JSON.stringify(ids) } }),
})
export const getuserandpublicinfo = get<PagedResult<{ name: string }>, Paging & { name: string, lastModify?: string }>(
  'getuserandpublicinfo',
)
/** The ids of those whom somebody has chosen on the company's work platform. */
export const getSelectedTicketUser = get<string[], { selected_ticket: string, type: string, Corpid: string }>(
  'getSelectedTicketUser', { isBare: true },
)

// User groups

export interface RightInfo {
  groupname: string
  rightname: string
  isright: boolean
  rightkey: string
  /** Position in the user's text of rights. */
  rightindex: number
}

export interface UserGroup {
  groupid: Id
  groupname: string
  describle: string
  rightinfos: RightInfo[]
}

export const querygroupUser = get<PagedResult<{ id: Id, gname: string }>, Paging>('querygroupUser')
export const appusergroupdeatil = get<UserGroup, { groupid: Id }>('appusergroupdeatil')
export const addappusergroup = post<unknown, UserGroup>('addappusergroup')
export const editappusergroup = post<unknown, UserGroup>('editappusergroup')
export const delusergroup = post<unknown, { ids: Id[] }>('delusergroup')
export const norightckquesy = get<PagedResult<WarehouseName>, Paging>('norightckquesy')

// Simple accounts and their permission groups

export interface PermissionGroupRow {
  id: Id
  groupName: string
  isDefault?: boolean | number
  ckReponseInfos?: { ckId: Id, ckName: string }[] | null
  employReponseInfos?: { employId: Id, employName: string }[] | null
  depReponseInfos?: { depId: Id, depName: string }[] | null
}

/** What its members may do, and in which warehouses; the id -1 stands for all of them. */
export interface PermissionGroup {
  groupName: string
  rights: RightInfo[]
  ckReponseInfos?: { ckId: Id }[] | null
}

export interface PermissionGroupEntry {
  addPublicUserEnum: 2
  /** -1 all warehouses, 1 those that are named. */
  publicUserCkEnum: -1 | 1
  rightGroupName: string
  ckids?: Id[]
  /** Those that are not given, too. */
  rights: RightInfo[]
}

export interface SimpleAccountRow {
  id: Id
  userName: string
  startStatus: string
}

export const appgetpublicsetting = get<{ isPublcSet?: boolean }>('appgetpublicsetting')
export const settingpulicuser = post<unknown, { issetingpublicuser: boolean }>('settingpulicuser')
export const querypulicuser = get<PagedResult<PermissionGroupRow>, Paging>('querypulicuser')
export const querypublicuserinfo = get<
  PagedResult<SimpleAccountRow>,
  Paging & { isStart: boolean, useridOrName: string, rightId: Id }
>('querypublicuserinfo')
export const bulkpublicuserstartorstop = post<
  unknown,
  { publicUserStartOrStopRequests: { id: Id, isStart: boolean }[] }
>('bulkpublicuserstartorstop')
export const bindpublicuserright = get<Rows<RightInfo>>('bindpublicuserright')
export const updatepublicuerrightinit = get<PermissionGroup, { groupId: Id }>('updatepublicuerrightinit')
export const addpulicuser = post<unknown, PermissionGroupEntry>('addpulicuser')
export const updatepulicuser = post<unknown, PermissionGroupEntry & { id: Id }>('updatepulicuser')
export const bindpublicuseradndep = post<unknown, {
  id: Id
  employInfos: { employId: Id, employName: string }[]
  depInfos: { depId: Id, depName: string }[]
}>('bindpublicuseradndep')

// Invitations

export const adduserqrcode = post<{ id: Id }, {
  ckidlist: Id[] | ''
  gid: Id
  hplxindex: string
  /** "1" 15 minutes, "2" 30 minutes, "3" 2 hours. */
  expiredtimetype: Code
}>('adduserqrcode')

/** The texts are worded by the server. */
export interface InvitationRow {
  id: Id
  /** 0: in force, 1: no longer valid. */
  status: number
  statusDescrible: string
  rightGroupName: string
  expiredDescrible: string
  createDescrible: string
  invitationDescribe: string
}

interface InvitationRecord {
  /** The code itself; missing when the invitation has none. */
  jsondata?: string | null
  cknameDescrible: string
  hplbName: string
  rightGroupName: string
  expired: string
  /** 1: no longer valid. */
  status: number
  cretetime: string
  /** Who has joined. */
  inviteUserInfos?: { name: string, inviteTime: string, phoneno: string }[] | null
}

export const queryuserinvitation = get<Rows<InvitationRow>, Paging>('queryuserinvitation')
export const queryuserinvitationdetail = get<InvitationRecord, { id: Id }>('queryuserinvitationdetail')
export const canceluserinvitation = post<unknown, { ids: Id[] }>('canceluserinvitation')

export interface GroupInvitation {
  /** False when the group has no code; the rest is missing then. */
  isVallid: boolean
  /** The code itself. */
  jsondata: string
  groupId?: Id | null
  isPermanent?: boolean | null
  expiredTime?: string | null
  createTime?: string | null
}

export const createpublicuserqrcode = post<
  GroupInvitation,
  { groupId: Id, isPermanent: true } | { groupId: Id, isPermanent: false, expiredTime: string }
>('createpublicuserqrcode')
export const querypublicuserqrcode = get<GroupInvitation, { groupId: Id }>('querypublicuserqrcode')
