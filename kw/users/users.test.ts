/*
 * Checks how a user passes between the server's record and the form, together with the password
 * rule and the sorting of users into groups. The round trip runs a stored user through readUser
 * and hands the result straight to userBody, so an unchanged form must send back what came in. Ids
 * may be numbers or texts, and the samples mix both.
 */
import { describe, expect, it, test } from 'vitest'
import type { StoredUser } from '@/kw/api/userApi'
import { groupsWithUsers } from './groupsWithUsers'
import { newUser, passwordFault, readUser, userBody } from './userEntry'

test.each([
  ['abc12', '密码长度为6~15'],
  ['abcdefgh12345678', '密码长度为6~15'],
  ['12345678', '两种及以上'],
  ['abc 123', '不允许有空格'],
  ['abc123', undefined],
  ['密码密码密码1', undefined],
])('the password "%s" is answered with %s', (password, fault) => {
  // An undefined fault short-circuits the && and demands exactly undefined, while a text only has
  // to occur somewhere in the message.
  expect(passwordFault(password)).toEqual(fault && expect.stringContaining(fault))
})

describe('a user in the form', () => {
  const groups = [{ id: 7, name: '质检' }]
  const warehouses = [{ id: 1, name: '东仓' }, { id: 2, name: '西仓' }]
  const stored: StoredUser = { id: 5, name: '小李', gid: 7, hplxindex: '0001.', hplxname: '食品', ckidlist: '2,9' }

  it('goes back as he came, with a warehouse that nobody is offered any more', () => {
    // Warehouse 2 is found and takes the number from the list; 9 matches nothing and stays the
    // text that the split produced.
    expect(userBody(readUser(stored, groups, warehouses))).toEqual({
      ckidlist: [2, '9'], gid: 7, hplxindex: '0001.', password: '', phoneno: '', username: '小李', employeename: '', eid: 0,
    })
  })

  it('begins with all warehouses where the server names none, and without a group that is gone', () => {
    // Group 8 is not among the groups, so readUser falls back to noChoice.
    expect(readUser({ ...stored, ckidlist: '', gid: 8 }, groups, warehouses)).toMatchObject({ isLimited: false, group: { id: '' } })
  })

  it('takes ticked warehouses along only while the choice is limited to them', () => {
    expect(userBody({ ...newUser, ckidlist: [1], isLimited: true }).ckidlist).toEqual([1])
    expect(userBody({ ...newUser, ckidlist: [1], isLimited: false }).ckidlist).toEqual([])
  })
})

it('puts users into their groups, and knows the one of the signed-in account', () => {
  const groups = [{ id: 1, gname: 'A' }, { id: 2, gname: 'B' }, { id: 3, gname: 'C' }]
  // Users 11 and 13 share group 2 although one gid is a number and the other a text. Group 9
  // doesn't exist, so user 14 appears nowhere, and group 3 stays in the result without users.
  const users = [{ id: 11, gid: 2, name: 'x' }, { id: 12, gid: 1, name: 'me' }, { id: 13, gid: '2', name: 'y' }, { id: 14, gid: 9, name: 'z' }]
  expect(groupsWithUsers(groups, users, 'me').map(({ users: own, isOwn }) => [own.map(({ id }) => id), isOwn]))
    .toEqual([[[12], true], [[11, 13], false], [[], false]])
})
