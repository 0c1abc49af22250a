import type { Id } from '@/kw/api/types'
import type { DecimalLimit } from '@/kw/company/company'
import { roundTo } from '@/platform/decimal'
import type { GoodsEntry, Mode } from './goodsEntry'

/** A goods as `addHp` and `editHp` take it, with the several spellings that servers read. */
export function goodsBody(entry: GoodsEntry, mode: Mode, { places, id }: { places: DecimalLimit, id?: Id }) {
  const { category, warehouse, custom, hptm, jldw2, bz } = entry
  const bigNum = jldw2 && entry.bigNum
  const currkc = warehouse && settledFigure(entry.currkc, places.msl)
  return {
    hpmc: entry.hpmc, ggxh: entry.ggxh, hpbm: entry.hpbm, hptm, hptbm: hptm, lbs: category.name, lbid: category.id,
    ckname: warehouse, ckName: warehouse, currkc, currKc: currkc, kcje: warehouse && settledFigure(entry.kcje, places.zj),
    sccs: entry.sccs,
    rkckj: settledFigure(entry.rkckj, places.dj),
    ckckj: settledFigure(entry.ckckj, places.dj),
    jldw: entry.jldw, jldw2, jldW2: jldw2, bigNum, BigNum: bigNum, msl2: '',
    hpsx: entry.hpsx, hpxx: entry.hpxx, yxq: entry.yxq,
    ...custom,
    ...mode === 'edit' && { id, resd1: custom.resd1 || null, resd2: custom.resd2 || null },
    bz, BZ: bz,
    isCopyHp: mode === 'copy',
    isStartBatch: entry.isStartBatch,
  }
}

/** A typed figure, rounded. What is no amount counts as nothing; a plain 0 is one. */
export function settledFigure(text: string, places: number): number | '' {
  return text === '0' || Number(text) > 0 ? roundTo(text, places) : ''
}
