/*
 * Checks that `cutIntoChunks` hands back old chunk objects where their rows are unchanged.
 */
import { expect, it } from 'vitest'
import { cutIntoChunks } from './rowChunks'

it('keeps every chunk that a change does not touch', () => {
  const rows = Array.from({ length: 45 }, (_, id) => ({ id }))
  const before = cutIntoChunks(rows, 20)
  expect(before.map(({ start, rows: part }) => [start, part.length])).toEqual([[0, 20], [20, 20], [40, 5]])

  const changed = rows.with(25, { id: -1 })
  const after = cutIntoChunks([...changed, { id: 45 }], 20, before)
  // Compares by identity: row 25 lies in the chunk from 20, and the added row lengthens the last
  // from 5 to 6.
  expect(after.map((chunk, place) => chunk === before[place])).toEqual([true, false, false])

  expect(cutIntoChunks(rows.slice(0, 20), 20, before)).toEqual([before[0]])
  expect(cutIntoChunks([], 20, before)).toEqual([])
})
