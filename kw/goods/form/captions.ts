import { configQuery } from '@/kw/api/goodsApi'
import { rememberAccount } from '@/kw/api/session'
import type { CustomFieldRow } from '@/kw/api/types'
import { captionFinder } from '@/kw/forms/customFields'

/** As last heard, for forms that are opened again. */
let heard: { isInUse: () => boolean, rows: CustomFieldRow[] } | undefined

/** What the company calls the fields that every item has. */
export function captionsFrom(rows = heard?.isInUse() ? heard.rows : []) {
  const caption = captionFinder(rows, 'hpxx')
  return { hpmc: caption('货品名称'), ggxh: caption('规格型号'), hpbm: caption('货品编码'), hplx: caption('货品类型') }
}

export type Captions = ReturnType<typeof captionsFrom>

export async function loadCaptionRows(): Promise<CustomFieldRow[]> {
  const isInUse = rememberAccount()
  const { rows } = (await configQuery()).data.resData
  heard = { isInUse, rows }
  return rows
}
