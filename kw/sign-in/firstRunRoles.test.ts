/*
 * Checks that nobody ends up with two roles or twice in one, and what body the choice is sent as.
 */
import { describe, expect, it } from 'vitest'
import { addPeople, rolesBody } from './firstRunRoles'

const nobody = { administrators: [], operators: [] }

describe('addPeople', () => {
  it('leaves out oneself and whoever has a role already', () => {
    const first = addPeople(nobody, 'administrators', [{ openUserId: 'a' }, { openUserId: 'me' }], 'me')
    // Builds on the first result: "a" is held back by the other role, and the second "b" by the
    // first within the same pick.
    const second = addPeople(first, 'operators', [{ openUserId: 'a' }, { openUserId: 'b' }, { openUserId: 'b' }], 'me')
    expect(second).toEqual({ administrators: [{ openUserId: 'a' }], operators: [{ openUserId: 'b' }] })
  })

  it('tells people apart who have no open id', () => {
    const { operators } = addPeople(nobody, 'operators', [{ id: '1' }, { id: '2' }, { id: '1' }, { id: 'me' }], 'me')
    expect(operators).toEqual([{ id: '1' }, { id: '2' }])
  })
})

// An empty choice sends the flag alone; in the last row the open id goes before the plain one.
it.each([
  [nobody, { isIgnore: true }],
  [{ administrators: [], operators: [{ id: '7' }] }, { systemIds: [], basicIds: ['7'] }],
  [{ administrators: [{ openUserId: 'a', id: '1' }], operators: [] }, { systemIds: ['a'], basicIds: [] }],
])('sends %j as %j', (chosen, body) => {
  expect(rolesBody(chosen)).toEqual(body)
})
