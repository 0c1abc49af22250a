const PICK_UP = '01'

/**
 * The document number in the code of a delivery note. Empty when such a code cannot be read or says something else;
 * nothing when the text is no code of this kind.
 */
export function readDeliveryNote(text: string): string | undefined {
  if (!text.includes('code') || !text.includes('doc')) return undefined
  try {
    const record = JSON.parse(text) as { code?: unknown, doc?: unknown } | null
    return record?.code === PICK_UP ? String(record.doc ?? '') : ''
  } catch {
    return ''
  }
}
