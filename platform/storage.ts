/**
 * Values kept on the device, read back as they were stored.
 *
 * Host apps and older sessions put plain texts under some keys, and other programs read ours: a text is therefore
 * written as it stands. Only a text that would read back as something else ("0", "true", "{…}") is written as JSON,
 * like every other value.
 */

/** What the browser refused to keep (private mode, no room left) lives as long as the page. */
const unsaved = new Map<string, string>()

export function readStored<T>(key: string): T | undefined {
  const text = unsaved.get(key) ?? attempt(() => localStorage.getItem(key))
  return text == null ? undefined : decode(text) as T | undefined
}

export function store(key: string, value: unknown): void {
  if (value === undefined) {
    removeStored(key)
    return
  }
  storeText(key, encode(value))
}

/** For texts of others, which must be found as they were handed over: `readStored` gives the value of JSON. */
export function storeText(key: string, text: string): void {
  unsaved.set(key, text)
  attempt(() => {
    localStorage.setItem(key, text)
    unsaved.delete(key)
  })
}

export function removeStored(key: string): void {
  unsaved.delete(key)
  attempt(() => localStorage.removeItem(key))
}

export function clearStored(...kept: string[]): void {
  const keys = [...unsaved.keys(), ...attempt(() => Object.keys(localStorage)) ?? []]
  keys.filter((key) => !kept.includes(key)).forEach(removeStored)
}

function encode(value: unknown): string {
  return typeof value === 'string' && decode(value) === value ? value : JSON.stringify(value)
}

function decode(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    const isBrokenJson = /^\s*[{["]/.test(text)
    return isBrokenJson ? undefined : text
  }
}

function attempt<T>(action: () => T): T | undefined {
  try {
    return action()
  } catch {
    return undefined
  }
}
