import { kinds } from '@/kw/documents/kinds'
import { roadsOfForms } from '@/kw/saving/roadsOfForms'
import type { ScreenAddress } from '@/platform/navigation'
import { readStored, store } from '@/platform/storage'
import type { HomeEntry } from './homeEntries'

const STORAGE_KEY = 'lastEntries'
const MOST_KEPT = 6

/** Where the user went from the home screen, the latest first. */
function lastEntries(): HomeEntry['url'][] {
  return readStored<HomeEntry['url'][]>(STORAGE_KEY) ?? []
}

export function rememberRoad(url: HomeEntry['url']): void {
  store(STORAGE_KEY, [url, ...lastEntries().filter((other) => other !== url)].slice(0, MOST_KEPT))
}

/** Screens that the user may open soon, the likeliest first: his last entries, what documents lead to, then all that he is offered. */
export function roadsAhead(offered: readonly HomeEntry['url'][], tabs: readonly ScreenAddress[]): ScreenAddress[] {
  const roadOfDocument: ScreenAddress[] = [
    '/pageC/addCkRk/addCkRk', '/pageB/componentPage/queryCK/queryCK', '/pageB/goods/SelectGoods/SelectGoods', kinds.rk.list, kinds.rk.detail,
  ]
  const last = lastEntries().filter((url) => offered.includes(url))
  const addresses = [...last, ...roadOfDocument, ...tabs, ...offered, kinds.cg.detail, kinds.db.detail, kinds.pd.detail, ...roadsOfForms]
  return [...new Set(addresses)].filter((url) => url !== 'scancode')
}
