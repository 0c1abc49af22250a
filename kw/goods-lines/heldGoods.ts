import type { Ref } from 'vue'
import { everyRow } from '@/kw/api/everyRow'
import { getlyhpinfo } from '@/kw/api/scrapApi'
import type { DocumentLine } from './documentLine'

/** Shows by the lines of a document how much its holder has by now of each piece. */
export async function renewHeld(lines: Ref<DocumentLine[]>, holder: () => string): Promise<void> {
  const lyMan = holder()
  const { rows } = (await getlyhpinfo({
    lyMan, lyHpInfo: '', hptm: '', category: '', ...everyRow, isApp: true,
  })).data.resData
  const held = new Map(rows.map(({ movedId, lymsl }) => [String(movedId), lymsl]))
  if (holder() !== lyMan) return
  lines.value = lines.value.map((line) => line.movedId ? { ...line, kcsl: held.get(String(line.movedId)) ?? 0 } : line)
}
