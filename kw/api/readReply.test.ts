/*
 * Feeds JSON texts to `readReply` to check which quoted figures become numbers, judged by field
 * name and value.
 */
import { expect, test } from 'vitest'
import { readReply } from './readReply'

const read = (text: string, statusCode = 200) => readReply({ text, statusCode })

test('figures, states and flags are numbers, also where the server writes texts', () => {
  expect(read('{"status": "1", "resData": {"total":"12","rows":[{"msl":"-3.50","KCSL":"1454.0000","isStop":"0","2024-03":"7","projectid":"-1"}]}}'))
    .toEqual({ status: 1, resData: { total: 12, rows: [{ msl: -3.5, KCSL: 1454, isStop: 0, '2024-03': 7, projectid: -1 }] } })
})

test('what only looks like a figure stays a text', () => {
  // An `id` of 7 stays because only 0 and -1 are converted in ids, and `itemID` is exempt even at
  // 0. Quotes inside `note` are escaped, so the pattern finds no field there.
  const record = {
    id: '7', hpid: '7', batchcode: '0012', hpbm: '001', hptm: '6901234567892', mvdh: '20240301', tel: '13700000001', zh: '6222020000001',
    swdjh: '91440300', account: '0123456789012345678', serialNum: '0009', res1: '10', resf1: '1.50', mres1: '1', itemV: '1', itemID: '0', rights: '0110',
    msl: '', note: '{"msl":"3"}', bz: '"msl":"3"', ckName: '"msl',
  }
  expect(read(JSON.stringify(record))).toEqual(record)
})
