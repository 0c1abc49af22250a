import { expect, it } from 'vitest'
import { isBlack, toDots } from './dots'

/** Black where the picture has a sign, `grain` pixels for each dot. */
function dotsOf(picture: string[], grain = 1): string[] {
  const pixels = new Uint8ClampedArray(picture.flatMap((row) =>
    [...row].flatMap((sign) => sign === '#' ? [0, 0, 0, 255] : [255, 255, 255, 255])))
  const [width, height] = [picture[0]!.length / grain, picture.length / grain]
  const dots = toDots(pixels, width, height, grain)
  return Array.from({ length: height }, (_, y) => Array.from({ length: width }, (_, x) => isBlack(dots, x, y) ? '#' : '.').join(''))
}

it('keeps every dot of a picture that has the grain of the printer', () => {
  const picture = ['..########.', '..#......#.', '###########']
  expect(dotsOf(picture)).toEqual(picture)
})

it('gives a line that is thinner than a dot the width of one, and makes no other line wider', () => {
  // Each dot is 3 by 3 pixels. The thin line darkens 3 of 9, which averages 255 * 6 / 9 = 170,
  // just below the 176 that counts as black.
  expect(dotsOf([
    '...#...........',
    '...#......#####',
    '...#......#####',
    '...#......#####',
    '...#......#####',
    '...#......#####',
  ], 3)).toEqual(['.#.##', '.#.##'])
  // 24 pixels at 3 a dot make 8 dots, one millimetre.
  const millimetre = `${'.'.repeat(6)}${'#'.repeat(24)}${'.'.repeat(6)}`
  expect(dotsOf([millimetre, millimetre, millimetre], 3)).toEqual(['..########..'])
})
