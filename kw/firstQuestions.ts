/*
 * Maps the paths of screens to the requests that each can send from its address alone.
 * `askFirstQuestions` looks a path up and runs its entry within `askAhead`. The small builders at
 * the top make entries for screens that differ only in a kind or a form. The requests themselves
 * come from the modules of the lists and details, so that filters and page sizes are defined there
 * and not a second time here.
 */
import { askAhead } from '@/kw/api/askAhead'
import { movemaddinit } from '@/kw/api/generalApi'
import { configQuery } from '@/kw/api/goodsApi'
import type { Id } from '@/kw/api/types'
import { type DocumentTab, documentTabs, kinds, scrapKindOf } from '@/kw/documents/kinds'
import type { ListStart } from '@/kw/documents/list/documentList'
import { firstPage } from '@/kw/documents/portions'
import * as stored from '@/kw/documents/storedDocuments'
import { type PageName, readDisplay } from '@/kw/forms/formPages'
import { isForRequisitioner } from '@/kw/session/requisitioner'
import type { Path, Query } from '@/platform/navigation'
import * as demands from './demands/list/demandQuery'
import { listStart } from './document-list/listStart'
import { askAboutGoods } from './goods/details/goodsQuestions'
import { askForGoods, everyGoods } from './goods/goodsQuery'
import type { OpenedGoods } from './goods/stock/openStock'
import * as orders from './orders/list/orderQuery'
import type { OrderKind } from './orders/orderKinds'
import { emptyFilter as everyScrap, loadScraps } from './scrap/list/scrapQuery'
import { scrapKinds } from './scrap/scrapKinds'
import { askForWarehouses } from './shelves/shelfQuestions'
import * as counts from './stock-counts/countHistory'
import * as stock from './stock-documents/stockHistory'
import * as transfers from './transfers/transferHistory'

/**
 * The result is `unknown` because entries differ in it: one request, an array of several, or
 * nothing.
 */
type Ask = (query: Query) => unknown

/**
 * A `Record` over `DocumentTab` makes the type check demand a loader for each tab. The first
 * filter is worked out from the same `start` that the loader gets, except for counts, which begin
 * with an empty one.
 */
const documents: Record<DocumentTab, (start: ListStart) => unknown> = {
  rk: (start) => stock.loadHistory('rk', start, firstPage(stock.firstFilter(start))),
  ck: (start) => stock.loadHistory('ck', start, firstPage(stock.firstFilter(start))),
  pd: (start) => counts.loadHistory(start, firstPage(counts.emptyFilter)),
  db: (start) => transfers.loadHistory(start, firstPage(transfers.firstFilter(start))),
}

/**
 * The kind is fixed while the table is built, the query is read only when the entry runs. Orders
 * have a page size of their own in place of the 8 of `firstPage`.
 */
const orderList = (kind: OrderKind): Ask => (query) => orders.loadOrders(
  kind, { query, isRequisitioner: isForRequisitioner(query) }, firstPage(orders.firstFilter(query), orders.PAGE_SIZE),
)

const form = (page: PageName): Ask => () => [readDisplay(page), configQuery()]

/**
 * `text` has to stand after the spread, or the one in `everyGoods` would replace the search text
 * from the address.
 */
const goodsList: Ask = (query) => askForGoods({ ...everyGoods, text: query.text('searchCondition') }, 1, 20)

/**
 * Adds the configuration to what a detail asks. Entries that are not wrapped in this go without
 * it.
 */
const detail = (ask: Ask): Ask => (query) => [configQuery(), ask(query)]

/**
 * What the screens that people open most ask first. It goes out while their code is still on its way, and they take over
 * the answers: so each asks here for the very same as in its setup. What depends on an earlier answer is not here.
 */
const firstQuestions: Partial<Record<Path, Ask>> = {
  '/pageC/docList/docList': (query) => {
    // `tab` only picks the loader and stays out of `start`. The `!` relies on `listStart` giving a
    // place that `documentTabs` has.
    const { tab, ...start } = listStart(query)
    return documents[documentTabs[tab]!](start)
  },
  '/pageA/order/purchaseList/purchaseList': orderList('cg'),
  '/pageA/order/saleList/saleList': orderList('xs'),
  '/pageA/order/claimList/claimList': orderList('ly'),
  '/pageA/order/procurementDemandList/procurementDemandList': (query) => demands.loadDemands(firstPage(demands.firstFilter(query))),
  '/pageB/scrapList/scrapList': (query) => loadScraps(scrapKindOf(query), isForRequisitioner(query), firstPage(everyScrap)),
  '/pages/goods/goods': goodsList,
  '/pageA/publicGoods/publicGoods': goodsList,

  [kinds.rk.detail]: detail((query) => {
    const mvdh = query.text('mvdh')
    return [stored.askForStockSummary(mvdh), stored.askForStockDocument(mvdh)]
  }),
  [kinds.db.detail]: detail((query) => {
    const id = query.number('id') ?? 0
    return [stored.askForTransfer(id), stored.askForTransferLines(id, firstPage(''))]
  }),
  // The id comes from the claimed `item`, not from a parameter of its own, and is 0 when there is
  // no item.
  [kinds.pd.detail]: (query) => stored.askForCountLines(query.claim<{ id: Id }>('item')?.id ?? 0),
  [kinds.cg.detail]: detail((query) => {
    const orderIndex = query.text('orderIndex')
    return [stored.askForOrder(orderIndex), stored.askForOrderLines(orderIndex)]
  }),
  [kinds.cgxq.detail]: detail((query) => {
    const mid = query.number('mid') ?? 0
    return [stored.askForDemand(mid), stored.askForDemandPictures(mid), stored.askForDemandLines(mid)]
  }),
  // The kind of scrap decides which pair of requests goes out; both get the same `orderIndex`.
  [kinds.df.detail]: (query) => {
    const { main, lines } = scrapKinds[scrapKindOf(query)]
    const orderIndex = query.text('orderIndex')
    return [main({ orderIndex }), lines({ orderIndex, isApp: true })]
  },
  '/pageB/goods/goods-details/goods-details': (query) => {
    const goods = query.claim<OpenedGoods>('goods')
    // Without goods handed over there is nothing to ask about, and the entry ends with
    // `undefined`.
    return goods && askAboutGoods(goods)
  },

  '/pageA/ground/ground': askForWarehouses,
  '/pageA/undercarriage/undercarriage': askForWarehouses,
  '/pageA/shiftPark/shiftPark': askForWarehouses,

  [kinds.rk.form]: (query) => {
    // One entry serves both directions. Whatever is not exactly 'rk', a missing `pageType`
    // included, counts as 'ck', and the display and the goods code then follow that same
    // direction.
    const direction = query.text('pageType') === 'rk' ? 'rk' : 'ck'
    return [readDisplay(direction), movemaddinit({ dirc: kinds[direction].goodsCode })]
  },
  [kinds.db.form]: form('db'),
  [kinds.cg.form]: form('cg'),
  [kinds.xs.form]: form('xs'),
  [kinds.ly.form]: form('ly'),
  [kinds.cgxq.form]: form('cgxq'),
}

/**
 * Takes any string as a path: one without an entry gives `undefined` and sends nothing. The entry
 * is called inside the callback, not before, so that its requests start under the control of
 * `askAhead`.
 */
export function askFirstQuestions(path: string, query: Query): (() => void) | undefined {
  const ask = firstQuestions[path as Path]
  return ask && askAhead(() => ask(query))
}
