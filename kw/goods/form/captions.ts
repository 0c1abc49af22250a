import { configQuery } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { t } from '@/kw/locale'

/** The settings in which a company names the fields of its goods, its own fields included. */
export const CAPTION_GROUP = '自定义字段'

/** Fields of every goods that a company may call otherwise, by the names under which the settings keep them. */
const standard = { hpmc: '货品名称', ggxh: '规格型号', hpbm: '货品编码', hplx: '货品类型' }

export type Captions = typeof standard

export function captionsFrom(rows: CustomFieldRow[] = []): Captions {
  return Object.fromEntries(Object.entries(standard).map(([key, itemID]) => {
    const own = rows.find((row) => row.gid === CAPTION_GROUP && row.itemID === itemID)?.itemV
    return [key, own || t(itemID)]
  })) as Captions
}

export async function loadCaptionRows(): Promise<CustomFieldRow[]> {
  return (await configQuery()).data.resData.rows
}
