/*
 * Checks how sizes are limited to a box, and how chosen files keep one address and a name of their
 * own.
 */
import { expect, it } from 'vitest'
import { keepChosenFile, pictureFile, releasePicture } from './pictureFiles'
import { reducedSize } from './redrawPicture'

// In the last row, 7 × 800 / 3000 is 1.87, which rounds to 2.
it.each([
  [2000, 1500, 800, 600],
  [1500, 2000, 600, 800],
  [3024, 3024, 800, 800],
  [640, 480, 640, 480],
  [3000, 7, 800, 2],
])('reduces %i × %i to %i × %i', (width, height, newWidth, newHeight) => {
  expect(reducedSize({ width, height }, 800, 800)).toEqual({ width: newWidth, height: newHeight })
})

it('knows a file that is chosen again, and tells photos of the same name apart', () => {
  const photo = (lastModified: number) => new File(['x'], 'image.jpg', { type: 'image/jpeg', lastModified })
  const first = keepChosenFile(photo(1))
  const second = keepChosenFile(photo(2))
  expect(keepChosenFile(photo(1))).toBe(first)
  expect([first.name, second.name]).toEqual(['image.jpg', 'image-2.jpg'])
  expect(pictureFile(second.path)).toMatchObject({ name: 'image-2.jpg', type: 'image/jpeg', size: 1 })

  // Releasing drops the file but not the remembered choice, so choosing it again must make a new
  // address.
  releasePicture(first.path)
  expect(pictureFile(first.path)).toBeUndefined()
  expect(keepChosenFile(photo(1)).path).not.toBe(first.path)
})
