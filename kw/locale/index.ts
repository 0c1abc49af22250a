import { shallowRef } from 'vue'

const chinese: ReadonlyMap<string, string> = new Map([['填写备注', '填写备注...']])

/** Stands in Chinese until the English table, which most users never need, has been fetched. */
const english = shallowRef(chinese)

const language = shallowRef('zh_CN')

/** The wording of a Chinese text in the active language; a text without an entry comes back unchanged. */
export function t(text: string): string {
  return activeDictionary()?.get(text) ?? text
}

/** The same for a short text that may mean something else there: below a question, or about a project. */
export function wordFor(place: string, text: string): string {
  return activeDictionary()?.get(place + text) ?? t(text)
}

/** What follows a number: English tells one from many. */
export function countWord(count: number, unit: string): string {
  return wordFor(count === 1 ? '一' : '多', unit)
}

export function countOf(count: number, unit: string): string {
  return `${wordFor(`多${unit}`, '共')} ${count} ${countWord(count, unit)}`.trim()
}

/** How many lines a document has. */
export function lineCount(count: number): string {
  return countOf(count, '条')
}

/** Two looked-up texts as one: English sets its words apart. */
export function joined(first: string, second: string): string {
  return `${first}${gapBetween(first, second)}${second}`
}

/** What stands between two texts of which one is set off. */
export function gapBetween(first: string, second: string): string {
  return /\w$/.test(first) && /^[\w(]/.test(second) ? ' ' : ''
}

export function activeLanguage(): string {
  return language.value
}

/** Resolves once the texts of the language are there. A code without a dictionary shows every text as written. */
export async function setLanguage(code: string): Promise<void> {
  language.value = code
  if (code !== 'en_US') return
  try {
    const { default: entries } = await import('./en_US')
    english.value = new Map(Object.entries(entries))
  } catch {
    // A table that cannot be fetched must not keep anybody from signing in: the texts stay Chinese.
  }
}

function activeDictionary(): ReadonlyMap<string, string> | undefined {
  switch (language.value) {
    case 'zh_CN': return chinese
    case 'en_US': return english.value
    default: return undefined
  }
}
