import { isSameId } from '@/kw/api/isSameId'
import { askForOrderLines } from '@/kw/documents/storedDocuments'
import type { DocumentLine } from '@/kw/goods-lines'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import type { ChangedOrder } from './changedOrder'

/** Under which the server knows a line; one that was made from a demand has the id of what was wanted. */
const idOf = ({ hpd_id, requiredetailid }: DocumentLine) => hpd_id || requiredetailid

/** What has come or gone was ordered, too: the server takes no change without it. */
export function useExecutedLines(order: ChangedOrder) {
  const executed = new Map<number | undefined, number>()

  /** Only an order's detail says how much has come or gone, in the same order, but without ids. Until then the server itself refuses. */
  async function learn(): Promise<void> {
    const { lines, header } = order
    const rows = [...(await askForOrderLines(header.number)).data.resData.rows]
    for (const line of lines) {
      const place = rows.findIndex(({ hpid }) => isSameId(hpid, line.substitute?.hpid ?? line.hpid))
      if (place >= 0) executed.set(idOf(line), Number(rows.splice(place, 1)[0]!.zxsl))
    }
  }

  function change(lines: DocumentLine[]): void {
    const ids = new Set(lines.map(idOf))
    const refused = order.lines.find((line) => !ids.has(idOf(line)) && executed.get(idOf(line)))
    if (refused) void tell(`${refused.hpmc}${t('：')}${t('已执行数')} ${executed.get(idOf(refused))}${t('，')}${t('不能删除')}`)
    else order.lines = lines
  }

  return { learn, change }
}
