/*
 * Checks that relative picture names are joined to the storage address, while whole addresses come
 * back unchanged.
 */
import { expect, test } from 'vitest'
import { pictureAddress } from './pictureAddress'
import { settings } from './settings'

test.each([
  ['a/b.png', 'https://pictures.example/a/b.png'],
  ['/a/b.png', 'https://pictures.example/a/b.png'],
  ['a\\b.png', 'https://pictures.example/a/b.png'],
  ['https://pictures.example/a/b.png', 'https://pictures.example/a/b.png'],
  ['https://other.example/b.png', 'https://other.example/b.png'],
])('a picture that a server calls %s lies at %s', (name, address) => {
  // Set before the call, because `pictureAddress` reads the shared `settings` each time.
  settings.imageUrl = 'https://pictures.example/'
  expect(pictureAddress(name)).toBe(address)
})
