/*
 * These tests pin down what a further line takes over from a first one, and when a batch counts as
 * already used. Both functions are pure, so each test hands in plain lines and compares the
 * result.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '../documentLine'
import { furtherLine, repeatsBatch } from './linesByBatch'

test('a further line keeps price, place and project, but nothing that is on the first line already', () => {
  const first: DocumentLine = {
    hpd_id: 9, hpid: 1, hpmc: '钻头', msl: 4, dj: 2, zj: 8, taxdj: 2.26, taxzj: 9.04, batchcode: 'B1', serialNos: ['S1'], projectid: 3, custom: { res1: '红' }, taxRate: 13,
    kws: 'A-01', kwArr: [{ name: 'A-01', currNum: 9, msls: 4 }],
  }
  // `toEqual` ignores fields that are undefined, so `hpd_id`, which the further line has cleared,
  // need not be listed here.
  expect(furtherLine(first, false)).toEqual({
    hpid: 1, hpmc: '钻头', msl: null, dj: 2, zj: null, taxdj: 2.26, taxzj: null, taxRate: 13, msl2: null, bz: '', batchcode: '',
    serialNos: [], projectid: 3, custom: { res1: '红' }, kws: 'A-01', kwArr: [], kwStr: '',
  })
  const counted = { hpid: 1, msl: 4, kws: 'A-01', kwNumber: 9, bckkc: 20, batchcode: 'B1', batchStock: 5, kcsl: 5 }
  expect(furtherLine(counted, true)).toMatchObject({ kws: 'A-01', kcsl: 9, batchStock: undefined })
  // With shares at two locations `kws` names no single place, so it is emptied, whereas one share
  // left 'A-01' standing above.
  const spread = { ...first, kws: 'A-01等库位', kwArr: [{ name: 'A-01', currNum: 9 }, { name: 'A-02', currNum: 1 }] }
  expect(furtherLine(spread, false).kws).toBe('')
})

// An empty and a missing batch both match the second line, which has none.
test.each([['B1', true], ['B2', false], ['', true], [undefined, true]])('a line of batch %s repeats one: %s', (batchcode, repeats) => {
  expect(repeatsBatch([{ hpid: 1, msl: 1, batchcode: 'B1' }, { hpid: 1, msl: 1 }], { hpid: 1, msl: 1, batchcode })).toBe(repeats)
})
