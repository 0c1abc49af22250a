import type { GoodsRow } from '@/kw/api/goodsApi'
import type { Id } from '@/kw/api/types'
import { hasRight } from '@/kw/company/rights'
import { completeGoods } from '@/kw/goods'
import { type DocumentLine, readGoods, type Substitute } from '@/kw/goods-lines'
import { tell } from '@/kw/locale/dialogs'
import { openPicker } from '@/platform/navigation'

declare module '@/platform/navigation' {
  interface Answers {
    /** The goods that is to take the place of another one. */
    replaceHp: [goods: GoodsRow]
  }
}

/** Lets the user choose another goods for a line. */
export async function chooseReplacement({ hpid }: DocumentLine, ckid: Id): Promise<Substitute | undefined> {
  const goods = await openPicker('replaceHp', '/pageD/repurchase/chooseReplace/chooseReplace', { ckid: ckid || '', hpid: hpid || '' })
  return goods && { ...readGoods(goods), way: 'replace' }
}

/** Lets the user add the goods that somebody has only described. */
export async function addDescribed({ hpmc, ggxh, sccs, jldw }: DocumentLine): Promise<Substitute | undefined> {
  if (!hasRight('addGoods')) return void tell('无货品添加权限')
  const goods = await completeGoods({ hpmc, ggxh, sccs, jldw })
  return goods && { ...readGoods(goods), way: 'complete' }
}
