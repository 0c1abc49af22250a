/*
 * Null, undefined and an empty list must all give an empty array.
 */
import { expect, it } from 'vitest'
import { attachmentsFrom } from './storedFacts'

it.each([null, undefined, []])('a document without attachments can be read: %j', (stored) => {
  expect(attachmentsFrom(stored)).toEqual([])
})
