/*
 * Pins down what is sent for a new transfer and for the confirmation of a stored one. The first
 * test compares whole bodies, so a field that is added or lost shows up; the second follows lines
 * from their locations to the entries that are sent.
 */
import { expect, it } from 'vitest'
import { atLocations, confirmationLines } from './confirmation'
import { newTransfer, transferBody } from './form/newTransfer'

it('sends quantities only, and every field, also an empty one', () => {
  const { header } = newTransfer()
  Object.assign(header, { from: { id: 1, name: '主仓' }, to: { id: 2, name: '分仓' }, custom: { ...header.custom, res1: '货车' } })
  // `dj` and `zj` are given to show that they are dropped, and `kws` to show that it goes out
  // empty.
  const line = { hpid: 7, hpmc: '卷尺', msl: 3, kcsl: 9, dj: 5, zj: 15, kws: 'A-01', custom: { res1: '托盘' } }
  const { transdetail, ...body } = transferBody({ header, lines: [line] })
  expect(body).toEqual({
    mvdt: expect.stringMatching(/^\d{4}-[1-9]\d?-[1-9]\d?$/), mvdh: '', jbr: '', bz: '', acstatus: 0,
    outckid: 1, outckname: '主仓', inckid: 2, inckname: '分仓',
    res1: '货车', res2: '', res3: '', res4: '', res5: '', res6: '', res7: '', res8: '',
  })
  expect(transdetail).toEqual([{
    hpid: 7, hpbm: '', hpmc: '卷尺', ggxh: '', jldw: '', currKc: 9, msl: 3, bz: '', jldW2: '', did: 0,
    movedRes1: '托盘', movedRes2: '', movedRes3: '', movedRes4: '', movedRes5: '', movedRes6: '', movedResf1: '', movedResf2: '',
    kws: '', outkws: '', inkws: '', batchcode: '',
  }])
})

it('confirms a line once for each of its locations, and one without them as it came', () => {
  const line = { did: 5, hpid: 7, hpmc: '卷尺', msl: 3, outkws: 'C-03', kwArr: [] }
  // The quantities 1 and 2 add up to the line's 3, and the caption names the first location and
  // how many there are.
  const spread = atLocations(line, [{ name: 'A-01', currNum: 9, msls: 1 }, { name: 'B-02', currNum: 9, msls: 2 }])
  expect(spread.kwStr).toBe('A-01等2个库位')
  // Two lines become three entries, all with the id 5 of the stored line. This comparison ignores
  // further keys, so the absence of `kws` needs its own check.
  expect(confirmationLines([line, spread])).toMatchObject([
    { transmdetailid: 5, msl: 3, outkws: 'C-03' }, { transmdetailid: 5, kws: 'A-01', msl: 1 }, { transmdetailid: 5, kws: 'B-02', msl: 2 },
  ])
  expect(confirmationLines([line])[0]).not.toHaveProperty('kws')
})
