/*
 * Checks that substitutes are sorted behind the lines they replace and that the search goes by the
 * wanted goods.
 */
import { expect, test } from 'vitest'
import { isWanted, withSubstitutes } from './storedDemand'

const own = (id: number, hpmc: string) => ({ id, hpmc })
const substitute = (id: number, relatedetailid: number, hpmc: string) => ({ id, relatedetailid, hpmc, isReplace: true })

test('what was ordered in place of a line follows it, with its id; of several the last one', () => {
  const rows = [own(1, '卷尺'), own(2, '锤子'), substitute(7, 1, '钢尺'), substitute(8, 1, '皮尺'), substitute(9, 5, '锯子')]
  const lines = withSubstitutes(rows)
  expect(lines.map(({ id, hpmc }) => `${id} ${hpmc}`)).toEqual(['1 卷尺', '1 皮尺', '2 锤子'])
  expect(lines.filter((line) => isWanted(line, '卷尺'))).toHaveLength(2)
  expect(lines.filter((line) => isWanted(line, '皮尺'))).toHaveLength(0)
  expect(lines.filter((line) => isWanted(line, ' '))).toHaveLength(3)
})

test('a demand without substitutes has only its own lines', () => {
  expect(withSubstitutes([own(1, '卷尺'), own(2, '锤子')])).toHaveLength(2)
})
