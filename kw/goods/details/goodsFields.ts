/*
 * Turns a goods record into the ordered rows of its details screen. `goodsFields` puts the rows of
 * `identifyingFields` between name and model and the rest, so a change there shows in both lists.
 * Names that a company can change go through `captionFinder`, the others through `t`.
 */
import type { GoodsRecord } from '@/kw/api/goodsApi'
import type { CustomFieldRow } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import { isRefused } from '@/kw/company/rights'
import { captionFinder } from '@/kw/forms/customFields'
import { t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { customFields, type Field } from '../fields'

/** What tells an item from others. */
export function identifyingFields(record: Partial<GoodsRecord>, captions: CustomFieldRow[]): Field[] {
  const caption = captionFinder(captions, 'hpxx')
  return [
    { caption: caption('货品编码'), value: record.hpbm },
    { caption: t('条形码'), value: record.hptbm },
    { caption: caption('货品类型'), value: record.hplx },
    { caption: t('生产厂商'), value: record.sccs },
  ]
}

/**
 * A company that works with quantities only gets no price rows, whereas a refused right keeps the
 * row and marks it `isSecret`. The custom fields come last: `['res', 6]` reads `res1` to `res6`
 * under the captions of 文本型1 to 文本型6, and `resd1` and `resd2` pass through `dayOf` to show as
 * days.
 */
export function goodsFields(record: Partial<GoodsRecord>, captions: CustomFieldRow[]): Field[] {
  const caption = captionFinder(captions, 'hpxx')
  return [
    { caption: caption('货品名称'), value: record.hpmc },
    { caption: caption('规格型号'), value: record.ggxh },
    ...identifyingFields(record, captions),
    ...companySettings().isQuantityOnly ? [] : [
      { caption: t('入库参考价'), value: record.rkckj, isSecret: isRefused('seeReferencePriceIn') },
      { caption: t('出库参考价'), value: record.ckckj, isSecret: isRefused('seeReferencePriceOut') },
    ],
    { caption: t('计量单位'), value: record.jldw },
    { caption: t('换算单位'), value: record.jldW2 },
    { caption: t('换算比例'), value: record.bigNum },
    { caption: t('总库存上限'), value: record.kcsx },
    { caption: t('总库存下限'), value: record.kcxx },
    { caption: t('有效期天数'), value: record.yxq },
    { caption: t('备注'), value: record.bz },
    ...customFields(record, caption, { 文本型: ['res', 6] }),
    ...customFields(record, caption, { 日期型: ['resd', 2] })
      .map(({ caption, value }) => ({ caption, value: dayOf(value as string | null) })),
  ]
}
