/*
 * Lists accounts and lets user managers add, edit, stop and delete them. Handlers that change an
 * existing account get it from `userIn`, which checks the right to manage users as well as the id,
 * while `adduser_1_3` checks that right itself. Adding and editing share `enteredUser`, which
 * validates the form and returns the fields to store, including the rights copied from the chosen
 * group.
 */
import { byId, contains, may, warehouseName } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { insist, ok, page } from '@/service/reply'
import { insistOnUserManagement, MANAGE_USERS, userGroups } from '@/service/userGroups'
import { addUser, iconOf, pictureOf } from '@/service/users'
import type { User, World } from '@/service/world'
import { defineOperations, type ServiceRequest } from './define'

export const userOperations = defineOperations({
  /** Everybody may know the names of his colleagues. */
  getallappUser: ({ user, world }) => ok({
    rows: world.users.map((other) => ({
      id: other.id, gid: other.groupId, name: other.name, icon: iconOf(world, other), isstop: other.stopped,
      ...may(user, MANAGE_USERS) && accountOf(world, other),
    })),
  }),

  /** Simple accounts, too. */
  getuserandpublicinfo: ({ query, world }) =>
    page(world.users.filter(({ stopped, name }) => !stopped && contains(query.text('name'), name)).map(({ id, name }) => ({ id, name })), query),

  edituserinit(request) {
    const { world } = request
    const user = userIn(request, request.query.number('userid'))
    const { id, name, phoneNo: phoneno, ckids, eid, hplxindex } = user
    return ok({
      data: {
        id, name, phoneno, gid: user.groupId, gname: groupName(world, user), hplxindex, hplxname: typeName(world, user),
        ckidlist: ckids === 'all' ? '' : ckids.join(), eid, employeename: byId(world.people, eid ?? 0)?.name, icon: iconOf(world, user),
      },
    })
  },

  adduser_1_3({ query, user, world, cloud }) {
    insistOnUserManagement(user)
    // Undefined means that no password was asked for, and then a phone number is required. With
    // `isSetPwd` 1 the text must also pass `checked`.
    const password = query.number('isSetPwd') === 1 ? query.text('password') : undefined
    insist(password || query.has('phoneno'), '请填写手机号')
    const entered = enteredUser(world, query)
    // The login name `userid` starts out equal to the name. Only the digest of the password is
    // handed on.
    addUser(world, { ...entered, userid: entered.name, ...password !== undefined && { passwordDigest: cloud.digest(checked(password)) } })
    return ok(null, { msg: '添加成功' })
  },

  edituser_1_2(request) {
    const { query, world, cloud } = request
    const user = userIn(request, query.number('id'))
    const entered = enteredUser(world, query, user)
    const password = query.text('password')
    // An empty password keeps the present one. `checked` runs before the first write, so a bad
    // password leaves the account unchanged.
    if (password) user.passwordDigest = cloud.digest(checked(password))
    // The login name follows the name only while the two are equal: "li" with login "li", renamed
    // to "wang", logs in as "wang", but with login "A7" keeps "A7". It must run before the
    // assignment below, which overwrites the old name.
    if (user.userid === user.name) user.userid = entered.name
    Object.assign(user, entered)
    return ok(null, { msg: '修改成功' })
  },

  startOrStopUsers(request) {
    const { query, user } = request
    const users = query.ids('userids').map((id) => userIn(request, id))
    // 2 stops the accounts; another number starts them again.
    const stopped = query.number('opratetype') === 2
    insist(!stopped || !users.includes(user), '不能停用当前登录的账号')
    for (const other of users) other.stopped = stopped
    return ok()
  },

  deleteUser(request) {
    const { query, user, world } = request
    // The ids come as a JSON array in a text, such as "[3,5]". They are looked up before anything
    // is removed, so one unknown id refuses the request.
    const users = (JSON.parse(query.text('jsondata')) as unknown[]).map((id) => userIn(request, Number(id)))
    insist(!users.includes(user), '不能删除当前登录的账号')
    world.users = world.users.filter((other) => !users.includes(other))
    return ok()
  },

  /** The warehouses that a user can be given, also by somebody who may not use them himself. */
  norightckquesy: ({ query, world }) => page(
    world.warehouses.filter(({ stopped }) => !stopped).map(({ id, ckName }) => ({ id, ckName })), query,
  ),
})

/**
 * Checks the right first, so that without it the answer does not depend on whether the id exists.
 * Public accounts are treated as absent and cannot be changed through these handlers.
 */
function userIn({ user, world }: ServiceRequest, id: number): User {
  insistOnUserManagement(user)
  const found = byId(world.users, id)
  insist(found && !found.isPublic, '用户不存在')
  return found
}

/**
 * The part of a row that `getallappUser` adds only for those who manage users. `name1` shows the
 * login name just where it differs from the name.
 */
function accountOf(world: World, user: User) {
  const { name, userid, ckids, hplxindex } = user
  return {
    gname: groupName(world, user), hplxindex, hplbname: typeName(world, user), picid: pictureOf(world, user)?.id ?? 0,
    name1: userid === name ? '' : userid,
    cknames: ckids === 'all' ? [] : ckids.map((id) => warehouseName(world, id)),
  }
}

function groupName(world: World, { groupId }: User): string {
  return byId(userGroups(world), groupId)?.gname ?? ''
}

function typeName(world: World, { hplxindex }: User): string {
  return world.trees.hplx.find(({ index }) => index === hplxindex)?.name ?? ''
}

/**
 * `self` is the account being edited; leaving it out of the comparison lets it keep its own name
 * and phone number.
 */
function enteredUser(world: World, query: Parameters, self?: User) {
  const others = world.users.filter((user) => user !== self)
  const name = query.text('username').trim()
  insist(name, '请填写用户名')
  // Compared with names and login names alike: if somebody logs in as "A7", nobody else can be
  // called "A7", as a name may become a login name.
  insist(!others.some((user) => [user.name, user.userid].includes(name)), `用户名【${name}】已存在`)
  const phoneNo = query.text('phoneno').trim()
  insist(!phoneNo || !others.some((user) => user.phoneNo === phoneNo), `手机号【${phoneNo}】已被使用`)
  const group = byId(userGroups(world), query.number('gid'))
  insist(group, '请选择用户组')
  const hplxindex = query.text('hplxindex')
  insist(!hplxindex || world.trees.hplx.some(({ index }) => index === hplxindex), '货品类型不存在')
  // An empty list is stored as 'all', meaning no restriction, and `edituserinit` turns 'all' back
  // into an empty text. Removing the last warehouse from an account therefore opens all of them to
  // it.
  const ckids = query.ids('ckidlist')
  insist(ckids.every((id) => byId(world.warehouses, id)), '仓库不存在')
  return {
    name, phoneNo, groupId: group.id, rights: group.rights, hplxindex, ckids: ckids.length ? ckids : 'all' as const,
    eid: query.number('eid') || undefined,
  }
}

function checked(password: string): string {
  // Counts the kinds of characters: lower case, capitals, digits and others. "abc123" has two and
  // passes, "abcdef" has one and fails. The length must be 6 to 15, and a space is refused
  // although it would count as another kind.
  const kinds = [/[a-z]/, /[A-Z]/, /\d/, /[^a-zA-Z\d]/].filter((kind) => kind.test(password))
  insist(/^[^ ]{6,15}$/.test(password) && kinds.length > 1, '密码不符合要求')
  return password
}
