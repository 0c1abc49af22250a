import { configQuery } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { captionFinder } from '@/kw/forms/customFields'

/** What the company calls the fields that every goods has. */
export function captionsFrom(rows: CustomFieldRow[] = []) {
  const caption = captionFinder(rows, 'hpxx')
  return { hpmc: caption('货品名称'), ggxh: caption('规格型号'), hpbm: caption('货品编码'), hplx: caption('货品类型') }
}

export type Captions = ReturnType<typeof captionsFrom>

export async function loadCaptionRows(): Promise<CustomFieldRow[]> {
  return (await configQuery()).data.resData.rows
}
