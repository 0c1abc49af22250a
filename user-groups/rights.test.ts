/*
 * Checks that rights come through grouping and back with their order and fields intact, and that
 * their parts stay distinct.
 */
import { expect, test } from 'vitest'
import { grantedRights, groupRights, rightParts, takeRights } from './rights'

const right = (groupname: string, rightindex: number, isright: boolean) =>
  ({ groupname, rightname: `right ${rightindex}`, isright, rightkey: `r${rightindex}`, rightindex })

test('rights stand with their group, in the order in which the server names them, and go back as they came', () => {
  const rights = [right('入库', 30, true), right('出库', 40, false), right('入库', 31, false), right('出库', 41, true)]
  // `remark` must be gone afterwards, as grouping copies only the five known fields.
  const groups = groupRights(rights.map((one) => ({ ...one, remark: 'of no interest' })))
  expect(groups).toEqual([
    { name: '入库', rights: [rights[0], rights[2]] },
    { name: '出库', rights: [rights[1], rights[3]] },
  ])
  groups[0]!.rights[1]!.isright = true
  // Granted now are 30, 31 and 41, so index 1 is right 31. It is compared as text because
  // `toEqual` overlooks the order of fields.
  expect(JSON.stringify(grantedRights(groups)[1]))
    .toBe('{"rightname":"right 31","isright":true,"rightkey":"r31","rightindex":31,"groupname":"入库"}')
  // The edit went to a copy.
  expect(rights[2]!.isright).toBe(false)
})

test('rights stay apart, whatever the server calls them', () => {
  // All three share the key 'name', which is also the part that holds the group's own name.
  const groups = groupRights([true, false, true].map((isright, index) => ({ ...right('入库', index, isright), rightkey: 'name' })))
  const parts = rightParts(groups)
  // With everything off first, 0 and 2 can only come back from the parts.
  for (const { rights } of groups) for (const one of rights) one.isright = false
  takeRights(groups, { name: '仓管员', ...parts })
  expect(grantedRights(groups).map(({ rightindex }) => rightindex)).toEqual([0, 2])
})
