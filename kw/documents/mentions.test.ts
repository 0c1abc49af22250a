/*
 * Tries `mentions` on lines that lack some of the fields.
 */
import { expect, test } from 'vitest'
import { mentions } from './mentions'

test('finds lines by code, name or model as typed', () => {
  const lines = [{ hpmc: '矿泉水 550ml', hpbm: 'HP1' }, { hpmc: '卷尺', ggxh: '5m' }, { hpmc: '纸 A4' }]
  // Gives the places of matching lines, counted from 1. The blank in ` 5` counts, so it misses
  // `5m`; so does case.
  const found = (text: string) => lines.flatMap((line, place) => mentions(line, text) ? place + 1 : [])
  expect([found('  '), found(' 5'), found('5m'), found('HP1'), found('hp1')]).toEqual([[1, 2, 3], [1], [2], [1], []])
})
