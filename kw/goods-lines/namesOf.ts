import { joined, t } from '@/kw/locale'
import type { DocumentLine } from './documentLine'

/** The goods of some lines: three by their names, and how many there are. */
export function namesOf(lines: DocumentLine[]): string {
  const names = [...new Set(lines.map(({ hpmc }) => hpmc))]
  const others = names.length > 3 ? ` ${t('等')}${joined(String(names.length), t('种'))}` : ''
  return `${names.slice(0, 3).join(t('、'))}${others}`
}
