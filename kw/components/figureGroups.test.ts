import { expect, it } from 'vitest'
import { figureGroups } from './figureGroups'

it.each([
  [0, ['0']],
  [999, ['999']],
  [1234, ['1', '234']],
  ['-1234567.8901', ['-1', '234', '567.8901']],
  ['****', ['****']],
  [null, ['']],
])('%j is shown as %j', (value, groups) => {
  expect(figureGroups(value)).toEqual(groups)
})
