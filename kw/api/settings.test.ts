/*
 * Checks that `loadSettings` resolves addresses against a stubbed page address and takes the
 * response handed to it without fetching.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { loadSettings, settings } from './settings'

afterEach(() => vi.unstubAllGlobals())

test('addresses are taken from where the page lies, and a request already begun is used', async () => {
  const file = { baseUrl: '/cloud/', imageUrl: 'pictures/', passwordSalt: 'salt' }
  vi.stubGlobal('document', { baseURI: 'https://host.example/kw/index.html' })
  await loadSettings(Promise.resolve(Response.json(file)))
  // `/cloud/` starts at the host's root and loses its last slash; `pictures/` lands under `/kw/`
  // and keeps it.
  expect(settings).toMatchObject({
    baseUrl: 'https://host.example/cloud',
    imageUrl: 'https://host.example/kw/pictures/',
    passwordSalt: 'salt',
  })
})
