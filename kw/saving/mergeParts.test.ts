/*
 * Checks the three-way merge of mergeParts on one small record: changes are laid over `read` to
 * make the other versions, then merged parts and clashes are compared.
 */
import { expect, it } from 'vitest'
import { mergeParts } from './mergeParts'

const read = { price: 4, quantity: 50, remark: '', nail: { msl: 1 } }

it.each([
  ['what others changed stays theirs', {}, { price: 5 }, { price: 5 }, []],
  ['what the user changed stays his', { quantity: 60 }, { price: 5 }, { quantity: 60, price: 5 }, []],
  ['the same change is no clash, however it is spelt', { price: '5' }, { price: 5 }, { price: '5' }, []],
  ['both changed one part', { price: 6 }, { price: 5, remark: 'x' }, { price: 6, remark: 'x' }, ['price']],
  ['one was taken away, and one added', { nail: undefined }, { screw: { msl: 2 } }, { nail: undefined, screw: { msl: 2 } }, []],
  ['changed here and taken away there', { nail: { msl: 3 } }, { nail: undefined }, { nail: { msl: 3 } }, ['nail']],
])('%s', (_, entered, stored, expected, clashes) => {
  const versions = { read, entered: { ...read, ...entered }, stored: { ...read, ...stored } }
  // `toEqual` passes over undefined keys, so `nail: undefined` matches a result that has no such
  // part.
  expect(mergeParts(versions)).toEqual({ parts: { ...read, ...expected }, clashes })
})

it('takes what others have made of a clash where the user wants it so, and keeps what is his alone', () => {
  const versions = { read, entered: { ...read, price: 6, quantity: 60 }, stored: { ...read, price: 5 } }
  expect(mergeParts(versions, { keepsEntered: false }).parts).toEqual({ ...read, price: 5, quantity: 60 })
})

it('takes what the user himself has sent, and heard nothing of, for no change of others', () => {
  const versions = {
    read, sent: { ...read, price: 5, screw: { msl: 2, tax: null } }, entered: { ...read, price: 6, screw: { msl: 3, tax: null } },
    stored: { ...read, price: 5, screw: { msl: 2, tax: 0 }, remark: 'x' },
  }
  // Price 5 was sent and is stored, so it becomes the base, and 6 is the user's change alone.
  // `screw` is not in `read`, so its empty tax may come back as 0.
  expect(mergeParts(versions)).toEqual({ parts: { ...versions.entered, remark: 'x' }, clashes: [] })
  // 7 is not the 5 that was sent, so the base is the 4 from `read`, and 6 clashes with 7.
  expect(mergeParts({ ...versions, stored: { ...versions.stored, price: 7 } }).clashes).toEqual(['price'])
})
