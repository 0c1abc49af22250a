import type { Id } from '@/kw/api/types'
import type { DecimalLimit } from '@/kw/company/company'
import type { CustomCaption } from '@/kw/forms/customFields'
import { formPages } from '@/kw/forms/formPages'
import type { Goods } from '@/kw/goods-lines'
import { roundTo } from '@/platform/decimal'
import type { GoodsDraft, GoodsEntry, Mode } from './goodsEntry'

/** An item as `addHp` and `editHp` take it, with the several spellings that servers read. */
export function goodsBody(
  { entry, storedPrices }: Pick<GoodsDraft, 'entry' | 'storedPrices'>,
  mode: Mode,
  { places, id, hasFirstStock = false }: { places: DecimalLimit, id?: Id, hasFirstStock?: boolean },
) {
  const { category, warehouse, custom, hptm, jldw2, bz } = entry
  const bigNum = jldw2 && entry.bigNum
  const firstFigure = (text: string, digits: number) => warehouse && hasFirstStock ? settledFigure(text, digits) : ''
  const currkc = firstFigure(entry.currkc, places.msl)
  return {
    hpmc: entry.hpmc, ggxh: entry.ggxh, hpbm: entry.hpbm, hptm, hptbm: hptm, lbs: category.name, lbid: category.id,
    ckname: warehouse, ckName: warehouse, currkc, currKc: currkc, kcje: firstFigure(entry.kcje, places.zj),
    sccs: entry.sccs,
    rkckj: settledPrice(entry.rkckj, places.dj, storedPrices?.rkckj),
    ckckj: settledPrice(entry.ckckj, places.dj, storedPrices?.ckckj),
    jldw: entry.jldw, jldw2, jldW2: jldw2, bigNum, BigNum: bigNum, msl2: '',
    hpsx: entry.hpsx, hpxx: entry.hpxx, yxq: entry.yxq,
    ...custom,
    ...mode === 'edit' && { id, resd1: custom.resd1 || null, resd2: custom.resd2 || null },
    bz, BZ: bz,
    isCopyHp: mode === 'copy',
    isStartBatch: entry.isStartBatch,
  }
}

/**
 * The item as documents know it, once it has been changed, with all that lists can show of it. They know its fields by their captions:
 * in a company that has a "备注" of its own, the name means its own field.
 */
export function correctedGoods(hpid: number, entry: GoodsEntry, own: CustomCaption[]): Goods {
  const { hpmc, hpbm, ggxh, sccs, hptm, rkckj, ckckj, hpsx, hpxx, jldw, jldw2, isStartBatch, category, custom } = entry
  const values: Record<string, unknown> = { ...entry, ...custom, lbs: category.name, BZ: entry.bz }
  const shown = [...own.map(({ key, caption }) => [key, caption] as const), ...Object.entries(formPages.hp.columns)]
  return {
    hpid, hpmc, hpbm, ggxh, sccs, rkckj, ckckj, hpsx, hpxx, jldw, jldw2, isStartBatch,
    txm: hptm, hplb: category.name, bigNum: jldw2 && entry.bigNum, goodsCustom: custom,
    shownFields: shown.map(([key, caption]) => `${caption}:${String(values[key] ?? '')}`),
  }
}

/** A typed figure, rounded. What is no amount counts as nothing; a plain 0 is one. */
export function settledFigure(text: string, places: number): number | '' {
  return text === '0' || Number(text) > 0 ? roundTo(text, places) : ''
}

/** The same for a price, which nobody has touched while it is the stored one. */
export function settledPrice(text: string, places: number, stored?: string): number | '' {
  return text && text === stored ? Number(text) : settledFigure(text, places)
}
