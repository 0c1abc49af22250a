import { isEmpty } from '@/kw/forms/customFields'
import type { CustomField, FieldDisplay } from '@/kw/forms/formFields'
import type { ColumnOf } from '@/kw/forms/formPages'
import { joined, t } from '@/kw/locale'
import type { Captions } from './captions'
import type { GoodsDraft, Mode } from './goodsEntry'

export interface GoodsRules {
  mode: Mode
  captions: Captions
  display: FieldDisplay
  custom: CustomField[]
  /** Whether every new goods needs a warehouse, and whether it may come with a first stock. */
  needsWarehouse: boolean
  hasFirstStock: boolean
}

interface Objection {
  text: string
  /** Short messages go by themselves, the others want to be read. */
  isShort?: boolean
}

/** The first reason why a goods cannot be saved. Companies may require fields that a user does not see. */
export function objectionTo({ entry, pictures }: GoodsDraft, rules: GoodsRules): Objection | undefined {
  const { hpmc, hpsx, hpxx, jldw, jldw2, bigNum } = entry
  const { mode, captions, display, custom } = rules
  const short = (text: string) => ({ text, isShort: true })
  const enter = (caption: string) => joined(t('请输入'), caption)

  if (!hpmc.trim()) return short(enter(captions.hpmc))
  if (hpsx && hpxx && Number(hpsx) <= Number(hpxx)) return short(t('货品上限要大于货品下限'))
  if (jldw2 && !jldw) return short(enter(t('计量单位')))
  if (jldw2 && !Number(bigNum)) return short(enter(t('换算比例')))

  const isNew = mode !== 'edit'
  const hasStock = isNew && rules.hasFirstStock
  const wanted: [column: ColumnOf<'hp'>, value: string, message: string, isAsked?: boolean][] = [
    ['ggxh', entry.ggxh, enter(captions.ggxh)],
    ['hpbm', entry.hpbm, enter(captions.hpbm)],
    ['hptm', entry.hptm, '请输入货品条码'],
    ['lbs', entry.category.name, enter(captions.hplx)],
    ['ckname', entry.warehouse, '请选择初始仓库', isNew],
    ['currkc', entry.currkc, '请输入初始库存', hasStock],
    ['kcje', entry.kcje, '请输入初始库存金额', hasStock],
    ['sccs', entry.sccs, '请选择生产厂商'],
    ['rkckj', entry.rkckj, '请输入入库参考价'],
    ['ckckj', entry.ckckj, '请输入出库参考价'],
    ['jldw', jldw, '请输入计量单位'],
    ['jldw2', jldw2, '请输入换算单位'],
    ['hpsx', hpsx, '请输入总库存上限'],
    ['hpxx', hpxx, '请输入总库存下限'],
    ['yxq', entry.yxq, '请输入有效期'],
    ['BZ', entry.bz, '请输入备注'],
  ]
  const isRequired = (column: ColumnOf<'hp'>) =>
    display.isMarkedRequired(column) || (column === 'ckname' && rules.needsWarehouse)
  const missing = wanted.find(([column, value, , isAsked = true]) => isAsked && !value && isRequired(column))
  if (missing) return { text: missing[2] }

  const field = custom.find(({ key, isRequired }) => isRequired && isEmpty(entry.custom[key]))
  if (field) return short(joined(t('请填写'), field.caption))
  if (display.isMarkedRequired('imageurl') && pictures.length === 0) return { text: '请选择图片' }
  if (hasStock && Number(entry.kcje) > 0 && !Number(entry.currkc)) return short(t('请填写初始库存'))
  return undefined
}
