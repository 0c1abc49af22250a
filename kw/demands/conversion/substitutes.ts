import { reactive } from 'vue'
import type { GoodsRow } from '@/kw/api/goodsApi'
import type { Id } from '@/kw/api/types'
import { hasRight } from '@/kw/company/rights'
import { completeGoods } from '@/kw/goods'
import { type DocumentLine, readGoods, type Substitute } from '@/kw/goods-lines'
import { tell } from '@/kw/locale/dialogs'
import { onAnnounced, openPicker, useDraft } from '@/platform/navigation'

declare module '@/platform/navigation' {
  interface Answers {
    /** The item that is to take the place of another one. */
    replaceHp: [goods: GoodsRow]
  }
}

/** Lets the user choose another item for a line. */
export async function chooseReplacement({ hpid }: DocumentLine, ckid: Id): Promise<Substitute | undefined> {
  const goods = await openPicker('replaceHp', '/pageD/repurchase/chooseReplace/chooseReplace', { ckid: ckid || '', hpid: hpid || '' })
  return goods && { ...readGoods(goods), way: 'replace' }
}

/**
 * Gives the function that lets the user add goods which somebody has only described. That takes time, and perhaps pictures: when
 * the phone drops the page meanwhile, `take` gets the goods later, for the line that waits for it.
 */
export function useDescribedGoods(take: (line: DocumentLine, goods: Substitute) => void) {
  const waiting = reactive<{ line?: DocumentLine }>({})
  useDraft('described', waiting, { isEntry: false })
  onAnnounced('completeHp', (goods) => {
    if (waiting.line) take(waiting.line, completion(goods))
    waiting.line = undefined
  })

  return async (line: DocumentLine): Promise<Substitute | undefined> => {
    if (!hasRight('addGoods')) return void tell('无货品添加权限')
    waiting.line = line
    const { hpmc, ggxh, sccs, jldw } = line
    const goods = await completeGoods({ hpmc, ggxh, sccs, jldw })
    waiting.line = undefined
    return goods && completion(goods)
  }
}

function completion(goods: GoodsRow): Substitute {
  return { ...readGoods(goods), way: 'complete' }
}
