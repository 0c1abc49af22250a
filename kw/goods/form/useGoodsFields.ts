/*
 * Builds the header form of an item over the draft's `entry`, with captions, required marks and
 * visibility taken from company settings, rights and the mode. Loading the caption rows serves two
 * ends: it renames the standard fields through `captions` and yields the company's own fields.
 * Figures are settled by the same functions that `goodsBody` uses, so what a field shows after
 * settling agrees with what is sent.
 */
import { shallowRef, toRef } from 'vue'
import { companySettings, decimalLimit } from '@/kw/company/company'
import { hasRight } from '@/kw/company/rights'
import { choosePartner, chooseUnit } from '@/kw/forms/choices'
import { allFieldsOf } from '@/kw/forms/customFields'
import type { ColumnOf } from '@/kw/forms/formPages'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { roundTo } from '@/platform/decimal'
import { chooseGoodsType, chooseStockWarehouse } from '../filter/choices'
import { captionsFrom, loadCaptionRows } from './captions'
import { settledFigure, settledPrice } from './goodsBody'
import type { GoodsDraft, Mode } from './goodsEntry'
import type { FirstStock } from './useFirstStock'

/** Fields that lie in folds of their own, unless the company requires them. */
export const folds: Record<string, string[]> = {
  其他信息: ['sccs', 'rkckj', 'ckckj', 'jldw', 'jldw2', 'bigNum'],
  预警信息: ['hpsx', 'hpxx', 'yxq'],
}

/** The fields of an item: those of everybody, under the names that the company gives them, and its own. */
export function useGoodsFields(goods: GoodsDraft, mode: Mode, firstStock: FirstStock, loadRecord?: () => Promise<void>) {
  const company = companySettings()
  // A ref onto the property of the draft, so edits in the form reach the same `goods` that is
  // saved, and a replaced `entry` is followed.
  const entry = toRef(goods, 'entry')
  // Holds the default captions until the rows have arrived. The ref is shallow, so captions change
  // by replacing the whole object.
  const captions = shallowRef(captionsFrom())

  const form = useHeaderForm(entry, {
    page: 'hp',
    loadRecord,
    // One load feeds both the captions and the custom fields, so the two cannot come from
    // different answers.
    async customFields() {
      const rows = await loadCaptionRows()
      captions.value = captionsFrom(rows)
      return allFieldsOf(rows, 'hpxx')
    },
    fields: (display) => {
      // Keeps the caption it is given and asks the display only whether the field is required.
      const called = (caption: string, column: ColumnOf<'hp'>) => ({ caption, isRequired: display.isMarkedRequired(column) })
      // Here a caption from the display wins, and the given one is the fallback.
      const named = (column: ColumnOf<'hp'>, caption: string) => called(display.captionOf(column) ?? caption, column)
      // The limit is looked up at each settling. With no places for `msl` a typed 9.6 becomes
      // "10"; what is no amount becomes an empty text.
      const figure = (kind: 'msl' | 'zj') => ({
        control: 'number' as const, isSigned: true, settle: (text: string) => String(settledFigure(text, decimalLimit()[kind])),
      })
      const price = (field: 'rkckj' | 'ckckj') => ({
        field, control: 'number' as const, isSigned: true,
        // The stored price is passed along so that an untouched one keeps its places: a stored
        // 0.0042 stays, while a typed 0.0043 becomes "0" with two places.
        settle: (text: string) => String(settledPrice(text, decimalLimit().dj, goods.storedPrices?.[field])),
      })
      const isNew = mode !== 'edit'
      // First stock needs a new item, a chosen warehouse and the permission together. Clearing the
      // warehouse hides the stock fields but leaves their texts in the entry; `goodsBody` then
      // sends them empty.
      const hasFirstStock = isNew && Boolean(entry.value.warehouse) && firstStock.isOffered.value
      return [
        { field: 'hpmc', caption: captions.value.hpmc, control: 'text', isMain: true, isRequired: true },
        { field: 'ggxh', ...called(captions.value.ggxh, 'ggxh'), control: 'text', isMain: true },
        {
          field: 'hpbm', ...called(captions.value.hpbm, 'hpbm'), control: 'text', isMain: true, canScan: true,
          placeholder: display.isMarkedRequired('hpbm') ? undefined : '不填则自动编码',
        },
        { field: 'hptm', ...named('hptm', '条形码'), control: 'text', isMain: true, canScan: true },
        { field: 'category', ...called(captions.value.hplx, 'lbs'), control: 'choice', isMain: true, choose: chooseGoodsType },
        {
          field: 'warehouse', ...named('ckname', '初始仓库'), control: 'choice', isMain: true, isShown: isNew,
          choose: chooseStockWarehouse, ...firstStock.needsWarehouse.value && { isRequired: true },
        },
        { field: 'currkc', ...named('currkc', '初始库存'), ...figure('msl'), isMain: true, isShown: hasFirstStock },
        {
          field: 'kcje', ...named('kcje', '初始库存金额'), ...figure('zj'), isMain: true,
          isShown: hasFirstStock && !company.isQuantityOnly,
        },
        {
          field: 'sccs', ...called('生产厂商', 'sccs'), control: 'choice',
          // The entry keeps only the name of the partner; a choice that yields nothing gives
          // undefined.
          choose: async () => (await choosePartner('supplier'))?.name,
        },
        {
          ...price('rkckj'), ...called('入库参考价', 'rkckj'),
          isShown: hasRight('enterPriceIn') && !company.isQuantityOnly,
        },
        {
          ...price('ckckj'), ...called('出库参考价', 'ckckj'),
          isShown: hasRight('enterPriceOut') && !company.isQuantityOnly,
        },
        { field: 'jldw', ...called('计量单位', 'jldw'), control: 'text', choose: chooseUnit },
        {
          field: 'jldw2', ...called('换算单位', 'jldw2'), control: 'text', choose: chooseUnit,
          explanation: '计量单位*换算比例=换算单位，例：12瓶=1箱（换算比例为12，换算单位为箱）',
        },
        { field: 'bigNum', caption: '换算比例', control: 'number', isShown: entry.value.jldw2 !== '' },
        { field: 'hpsx', ...called('总库存上限', 'hpsx'), control: 'number' },
        { field: 'hpxx', ...called('总库存下限', 'hpxx'), control: 'number' },
        { field: 'yxq', ...called('有效期(天)', 'yxq'), control: 'number', settle: (text) => text && String(roundTo(text, 0)) },
      ]
    },
  })

  // `captions` is handed out as the ref, so a caller also sees the names that arrive after
  // loading.
  return { form, captions }
}
