/** The texts searched in each kind of list, newest first. */
export type SearchHistory = Record<string, string[]>

/** A text that is already there keeps its place. */
export function remembering(history: SearchHistory, kind: string, text: string): SearchHistory {
  const texts = textsOf(history, kind)
  return text === '' || texts.includes(text) ? history : { ...history, [kind]: [text, ...texts] }
}

export function forgetting(history: SearchHistory, kind: string): SearchHistory {
  return { ...history, [kind]: [] }
}

export function textsOf(history: SearchHistory, kind: string): string[] {
  return history[kind] ?? []
}
