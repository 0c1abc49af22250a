import { documentTabs } from '@/kw/documents/kinds'
import type { ListStart } from '@/kw/documents/list/documentList'
import { openedDays } from '@/kw/documents/listedDay'
import type { Query } from '@/platform/navigation'

/**
 * How the screen was opened: from the statistics (`kanbancur`), for a partner (`current1`), for somebody's own documents
 * or from a form (`current`), or for what waits to be done (`cur` with a `status`), perhaps under a `day`. Tabs count from 0.
 */
export function listStart(query: Query): ListStart & { tab: number } {
  const partnerName = query.text('dwName')
  const tab = [
    query.text('cur'), query.text('current'), partnerName && query.text('current1'), query.text('kanbancur'),
  ].find((text) => text && documentTabs[Number(text)])
  return {
    tab: Number(tab ?? 0),
    status: query.has('cur') ? query.number('status') : undefined,
    isOwnOnly: query.text('ismydoc') !== '',
    partnerName,
    days: openedDays(query),
  }
}
