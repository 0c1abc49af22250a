// @vitest-environment node
import { expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService } from './server'
import { userGroups } from './userGroups'

/**
 * Both tests share this service, so the user added in the first is still there in the second.
 */
const service = createService({ settings })
const { world, cloud } = service
const call = (operation: OperationKey, body: object, user?: string) => callOperation(service, world, operation, body, user)

it('keeps a user as he was entered, and hears his password only when there is one', () => {
  const [warehouse] = world.warehouses
  const type = world.trees.hplx.find(({ name }) => name === '五金工具')!
  const group = userGroups(world).find(({ gname }) => gname === '仓管员')!
  // The form that the calls below vary. With `isSetPwd` 2 the password in it does not count and a
  // phone number is demanded instead; with 1 the password is checked, and 123456 fails where
  // abc123 passes.
  const entered = { username: '小李', phoneno: '', gid: group.id, hplxindex: type.index, ckidlist: [warehouse!.id], password: 'abc123' }
  expect(call('adduser_1_3', { ...entered, isSetPwd: 2 }).errorMsg).toBe('请填写手机号')
  expect(call('adduser_1_3', { ...entered, password: '123456', isSetPwd: 1 }).errorMsg).toBe('密码不符合要求')
  expect(call('adduser_1_3', { ...entered, isSetPwd: 1 }, 'keeper').errorMsg).toBe('当前账号无此权限')
  expect(call('adduser_1_3', { ...entered, isSetPwd: 1 }).status).toBe(true)
  expect(call('adduser_1_3', { ...entered, isSetPwd: 1 }).errorMsg).toContain('已存在')

  const user = world.users.find(({ name }) => name === '小李')!
  expect(call('edituserinit', { userid: user.id }).resData.data).toMatchObject({
    ckidlist: String(warehouse!.id), hplxname: type.name, gname: group.gname,
  })
  // The session is opened before the edit and must still lead to the same object afterwards, so an
  // edit has to change the user in place and not replace him.
  const { token } = cloud.openSession(user, world)
  // Empty values differ in meaning: no warehouses stands for all of them, while an empty password
  // keeps the old one. The new name becomes the `userid` as well, by which the next call signs in.
  expect(call('edituser_1_2', { ...entered, id: user.id, username: '李工', ckidlist: [], password: '' }).status).toBe(true)
  expect(cloud.session(token)?.user).toBe(user)
  expect(user).toMatchObject({ userid: '李工', ckids: 'all', rights: group.rights, passwordDigest: cloud.digest('abc123') })

  const seen = new Set(call('HpSelectItem', {}, '李工').resData.rows.map(({ LBS }: { LBS: string }) => LBS))
  const ofType = world.trees.hplx.filter(({ index }) => index.startsWith(type.index)).map(({ name }) => name)
  // Without this an empty answer would pass the check below, which only looks for types outside
  // the user's subtree.
  expect(seen.size).toBeGreaterThan(0)
  expect([...seen].filter((name) => !ofType.includes(name as string))).toEqual([])
})

it('lets nobody in who is disabled, and nobody lock himself out', () => {
  const [admin, keeper] = ['admin', 'keeper'].map((userid) => world.users.find((user) => user.userid === userid)!)
  const { token } = cloud.openSession(keeper!, world)
  expect(call('startOrStopUsers', { opratetype: 2, userids: [keeper!.id] }).status).toBe(true)
  // Disabling also ends a session that was already open, not just later sign-ins.
  expect(cloud.session(token)).toBeUndefined()
  expect(call('startOrStopUsers', { opratetype: 2, userids: [admin!.id] }).status).toBe(false)
  expect(call('deleteUser', { jsondata: JSON.stringify([admin!.id]) }).status).toBe(false)
})
