/*
 * Checks both texts together with the empty first one: -25 ÷ 12 truncates to -2 boxes, leaving -25
 * + 24 = -1 piece, while 5 ÷ 5000 = 0.001 rounds to 0 at two places and blanks both texts.
 */
import { expect, test } from 'vitest'
import { unitConversions } from './unitConversions'

test.each([
  { name: 'full boxes and a rest', kcsl: 25, bigNum: 12, places: 2, shown: ['2箱余1个=', '2.08箱='] },
  { name: 'a negative stock', kcsl: -25, bigNum: 12, places: 2, shown: ['-2箱余-1个=', '-2.08箱='] },
  { name: 'fractions', kcsl: 0.3, bigNum: '0.1', places: 0, shown: ['3箱余0个=', '3箱='] },
  { name: 'half a box where pieces are whole', kcsl: 30, bigNum: 12, places: 0, shown: ['2箱余6个=', '2.5箱='] },
  { name: 'too little to show', kcsl: 5, bigNum: 5000, places: 0, shown: ['', ''] },
  { name: 'no second unit', kcsl: 25, bigNum: null, places: 2, shown: ['', ''] },
  { name: 'no stock', kcsl: null, bigNum: 12, places: 2, shown: ['', ''] },
])('$name', ({ shown, places, ...stock }) => {
  expect(unitConversions({ ...stock, jldw: '个', jldw2: '箱' }, places)).toEqual(['', ...shown])
})
