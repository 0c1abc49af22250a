/**
 * RSA encryption with PKCS#1 v1.5 padding. The browser's own cryptography doesn't have it, and exists on secure pages
 * only.
 */
export function encryptRsa(text: string, publicKey: string): string {
  const [modulus, exponent] = readIntegers(decodeBase64(publicKey))
  if (!modulus || !exponent) throw new Error('Not an RSA key')
  const length = Math.ceil(modulus.toString(16).length / 2)
  const message = new TextEncoder().encode(text)
  const padding = Array.from({ length: length - message.length - 3 }, randomByte)
  const encrypted = power(toInteger([0, 2, ...padding, 0, ...message]), exponent, modulus)
  return btoa(String.fromCharCode(...toBytes(encrypted, length)))
}

/** The integers in a DER structure; in a public key these are the modulus and the exponent. */
function readIntegers(der: Uint8Array): bigint[] {
  const integers: bigint[] = []
  let place = 0
  while (place < der.length) {
    const tag = der[place]
    let length = der[place + 1]!
    place += 2
    if (length > 0x80) {
      const size = length - 0x80
      length = Number(toInteger(der.subarray(place, place + size)))
      place += size
    }
    const content = der.subarray(place, place + length)
    place += length
    if (tag === 0x02) integers.push(toInteger(content))
    // A bit string starts with the number of its unused bits.
    if (tag === 0x03) integers.push(...readIntegers(content.subarray(1)))
    if (tag === 0x30) integers.push(...readIntegers(content))
  }
  return integers
}

function power(base: bigint, exponent: bigint, modulus: bigint): bigint {
  let result = 1n
  for (let factor = base; exponent > 0n; exponent >>= 1n) {
    if (exponent & 1n) result = result * factor % modulus
    factor = factor * factor % modulus
  }
  return result
}

/** The padding ends at the first zero, so none may be in it. */
function randomByte(): number {
  return crypto.getRandomValues(new Uint8Array(1))[0] || randomByte()
}

function toInteger(bytes: Iterable<number>): bigint {
  return BigInt(`0x${Array.from(bytes, toHex).join('')}`)
}

function toBytes(integer: bigint, length: number): number[] {
  return integer.toString(16).padStart(length * 2, '0').match(/../g)!.map((pair) => parseInt(pair, 16))
}

function toHex(byte: number): string {
  return byte.toString(16).padStart(2, '0')
}

function decodeBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0))
}
