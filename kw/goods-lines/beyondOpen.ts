import { t } from '@/kw/locale'
import type { DocumentLine } from './documentLine'

type Line = Pick<DocumentLine, 'hpmc' | 'msl'> & { open: number }

/** Of which goods more has been entered than is open, and how much that is: one line each. `caption` is what it is called. */
export function beyondOpen(lines: Line[], caption: string): string {
  return lines.filter(({ msl, open }) => Number(msl) > open).map(({ hpmc, open }) => `${hpmc}${t('：')}${t(caption)} ${open}`).join('\n')
}
