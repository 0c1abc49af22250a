/*
 * Encrypts with a fresh key pair and takes the block apart again, to check its padding as well as
 * its text.
 */
import { constants, generateKeyPairSync, privateDecrypt } from 'node:crypto'
import { expect, it } from 'vitest'
import { encryptRsa } from './rsa'

it.each([1024, 2048])('encrypts for the owner of a %i-bit key, differently each time', (modulusLength) => {
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength })
  const key = publicKey.export({ type: 'spki', format: 'der' }).toString('base64')

  const secrets = Array.from({ length: 20 }, () => encryptRsa('qs-sms-27', key))

  expect(new Set(secrets).size).toBe(secrets.length)
  for (const secret of secrets) {
    const block = privateDecrypt({ key: privateKey, padding: constants.RSA_NO_PADDING }, Buffer.from(secret, 'base64'))
    // The search skips the leading zero byte. With 1024 bits the block has 128 bytes and the text
    // 9, so the separator is at 118.
    const end = block.indexOf(0, 2)
    expect([block[0], block[1], end]).toEqual([0, 2, block.length - 'qs-sms-27'.length - 1])
    expect(block.subarray(end + 1).toString()).toBe('qs-sms-27')
  }
})
