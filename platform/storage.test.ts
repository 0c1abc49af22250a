// @vitest-environment happy-dom
import { afterEach, describe, expect, it, vi } from 'vitest'
import { clearStored, readStored, removeStored, store } from './storage'

// Clearing also empties the module's in-memory map, so a value the browser refused in one test
// can't be read in the next.
afterEach(() => {
  vi.restoreAllMocks()
  clearStored()
})

/**
 * Percent-encoding makes this begin with %7B, so it neither parses as JSON nor counts as damaged
 * JSON, and is stored unchanged.
 */
const session = encodeURI(JSON.stringify({ access: 'a"b', profile: { name: '王小明 100%' } }))

describe('storage', () => {
  // Texts such as '0' or 'null' would parse to another value and '{broken' to nothing, so they are
  // stored in JSON quotes; 'zh_CN' stays plain.
  it.each([
    0, '0', 13, '', ' ', 'zh_CN', 'null', null, true, 'true', '{"a":1}', '{broken', '"', '2024-03-01', session,
    [1, '1'], { rows: [{ id: 1, name: '棉布100%' }] },
  ])('gives %j back as it was', (value) => {
    store('key', value)
    expect(readStored('key')).toStrictEqual(value)
  })

  it('reads plain texts that somebody else wrote, and writes them so that others can read them', () => {
    localStorage.setItem('loginInfo', session)
    expect(readStored('loginInfo')).toBe(session)
    store('loginInfo', session)
    expect(localStorage.getItem('loginInfo')).toBe(session)
  })

  it('gives copies, and nothing for what is missing, removed or damaged', () => {
    const value = { list: [1] }
    store('key', value)
    value.list.push(2)
    expect(readStored('key')).toEqual({ list: [1] })
    removeStored('key')
    expect(readStored('key')).toBeUndefined()
    localStorage.setItem('key', '{"list":[1')
    expect(readStored('key')).toBeUndefined()
  })

  it('keeps values for this run when the browser refuses to store them', () => {
    store('key', 'old')
    const refuse = () => {
      throw new DOMException('full', 'QuotaExceededError')
    }
    // Reading still gives 'old', so 'new' below can only come from memory.
    const storage = { getItem: () => 'old', setItem: refuse, removeItem: refuse, clear: refuse }
    vi.stubGlobal('localStorage', storage)
    store('key', 'new')
    expect(readStored('key')).toBe('new')
    expect(() => removeStored('key')).not.toThrow()
    // The stub's own method names serve as keys here, so clearing does reach the refusing
    // removeItem.
    expect(() => clearStored()).not.toThrow()
    vi.unstubAllGlobals()
  })
})
