import { isEmpty } from '@/kw/forms/customFields'
import type { CustomField, FieldDisplay } from '@/kw/forms/formFields'
import type { ColumnOf } from '@/kw/forms/formPages'
import { joined, t } from '@/kw/locale'
import type { Captions } from './captions'
import type { GoodsDraft, GoodsEntry, Mode } from './goodsEntry'

export interface GoodsRules {
  mode: Mode
  captions: Captions
  display: FieldDisplay
  custom: CustomField[]
  /** Whether every new item needs a warehouse, and whether it may come with a first stock. */
  needsWarehouse: boolean
  hasFirstStock: boolean
}

interface Objection {
  text: string
  /** The field that it is about, or the key of one that the company has added. */
  field?: string
  /** Short messages go by themselves, the others want to be read. */
  isShort?: boolean
}

/** Where the field display has another name for a field. */
const columns: Partial<Record<keyof GoodsEntry, ColumnOf<'hp'>>> = { category: 'lbs', warehouse: 'ckname', bz: 'BZ' }

/** The first reason why an item cannot be saved. Companies may require fields that a user does not see. */
export function objectionTo({ entry, pictures }: GoodsDraft, rules: GoodsRules): Objection | undefined {
  const { hpmc, hpsx, hpxx, jldw, jldw2, bigNum } = entry
  const { mode, captions, display, custom } = rules
  const short = (text: string, field?: string) => ({ text, field, isShort: true })
  const enter = (caption: string) => joined(t('请输入'), caption)

  if (!hpmc.trim()) return short(enter(captions.hpmc), 'hpmc')
  if (hpsx && hpxx && Number(hpsx) <= Number(hpxx)) return short(t('货品上限要大于货品下限'))
  if (jldw2 && !jldw) return short(enter(t('计量单位')), 'jldw')
  if (jldw2 && !Number(bigNum)) return short(enter(t('换算比例')), 'bigNum')

  const isNew = mode !== 'edit'
  const hasStock = isNew && rules.hasFirstStock
  const wanted: [field: keyof GoodsEntry, message: string, isAsked?: boolean][] = [
    ['ggxh', enter(captions.ggxh)],
    ['hpbm', enter(captions.hpbm)],
    ['hptm', '请输入货品条码'],
    ['category', enter(captions.hplx)],
    ['warehouse', '请选择初始仓库', isNew],
    ['currkc', '请输入初始库存', hasStock],
    ['kcje', '请输入初始库存金额', hasStock],
    ['sccs', '请选择生产厂商'],
    ['rkckj', '请输入入库参考价'],
    ['ckckj', '请输入出库参考价'],
    ['jldw', '请输入计量单位'],
    ['jldw2', '请输入换算单位'],
    ['hpsx', '请输入总库存上限'],
    ['hpxx', '请输入总库存下限'],
    ['yxq', '请输入有效期'],
    ['bz', '请输入备注'],
  ]
  const isRequired = (field: keyof GoodsEntry) =>
    display.isMarkedRequired(columns[field] ?? field) || (field === 'warehouse' && rules.needsWarehouse)
  const isLeftOut = (field: keyof GoodsEntry) => !(field === 'category' ? entry.category.name : entry[field])
  const missing = wanted.find(([field, , isAsked = true]) => isAsked && isLeftOut(field) && isRequired(field))
  if (missing) return { field: missing[0], text: missing[1] }

  const field = custom.find(({ key, isRequired }) => isRequired && isEmpty(entry.custom[key]))
  if (field) return short(joined(t('请填写'), field.caption), field.key)
  if (display.isMarkedRequired('imageurl') && pictures.length === 0) return { text: '请选择图片' }
  if (hasStock && Number(entry.kcje) > 0 && !Number(entry.currkc)) return short(t('请填写初始库存'), 'currkc')
  return undefined
}
