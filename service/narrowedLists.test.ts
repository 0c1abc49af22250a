/*
 * Checks that the client's lists and the service agree on what a filter means. The lists build
 * their requests as they do on screen, but the mocked `httpRequest` hands them to the service in
 * this process. All tests share one world, whose documents are first divided between two users, so
 * that filters by creator have something to leave out.
 */
import { expect, test, vi } from 'vitest'
import type { RequestOptions } from '@/kw/api/http'
import { demandList } from '@/kw/demands/list/demandList'
import type { DocumentList } from '@/kw/documents/list/documentList'
import type { FilterField } from '@/kw/documents/list/filterFields'
import { inventoryEnvironment } from '@/kw/goods/queries/inventory'
import { orderList } from '@/kw/orders/list/orderList'
import settings from '@/kw/public/settings.json'
import { scrapList } from '@/kw/scrap/list/scrapList'
import { stockCountList } from '@/kw/stock-counts/countList'
import { stockDocumentList } from '@/kw/stock-documents/stockList'
import { transferList } from '@/kw/transfers/transferList'
import { Query } from '@/platform/navigation'
import { wholeInventory } from '@/warehouse/inventory/inventory'
import { answerRequest } from './callOperation'
import { demands } from './demands'
import { createService } from './server'
import { writeOffs } from './writeOffs'

const service = createService({ settings })
const world = service.cloud.worlds[0]!
// Vitest hoists this above the imports. That works because `service` and `world` are read only
// when a request is made, after both have been set.
vi.mock('@/kw/api/http', () => ({ httpRequest: (request: RequestOptions) => answerRequest(service, world, request) }))
// Everything else in the module stays real; only the question of rights is always answered with
// yes.
vi.mock('@/kw/company/rights', async (original) => ({ ...await original<object>(), hasRight: () => true }))

const [admin, keeper] = ['admin', 'keeper'].map((userid) => world.users.find((user) => user.userid === userid)!)
const { orders, stockDocuments, transfers, stockCounts } = world
// Creators alternate: places 0, 2, 4 go to admin and 1, 3, 5 to keeper. A list with two or more
// documents therefore has some of each.
for (const documents of [orders, stockDocuments, transfers, stockCounts, demands(world), writeOffs(world)]) {
  documents.forEach((document, place) => { document.lrrid = (place % 2 ? keeper : admin)!.id })
}

const query = new Query({}, {})
const start = (isOwnOnly: boolean, status?: number) => ({ isOwnOnly, status, partnerName: '' })

type AnyList = DocumentList<object, object>
const lists: [string, (isOwnOnly: boolean) => unknown][] = [
  ['purchases', (isOwnOnly) => orderList('cg', query, isOwnOnly)],
  ['sales', (isOwnOnly) => orderList('xs', query, isOwnOnly)],
  ['requisitions', (isOwnOnly) => orderList('ly', query, isOwnOnly)],
  ['stock-ins', (isOwnOnly) => stockDocumentList('rk', start(isOwnOnly))],
  ['stock-outs', (isOwnOnly) => stockDocumentList('ck', start(isOwnOnly))],
  ['transfers', (isOwnOnly) => transferList(start(isOwnOnly, 3))],
  ['stock counts', (isOwnOnly) => stockCountList(start(isOwnOnly))],
  ['scraps', (isOwnOnly) => scrapList('df', isOwnOnly)],
  // Of these, the server alone knows who may see whose.
  ['demands', () => demandList(query, false)],
]

/**
 * Changes are laid over the list's own starting filter, so a test names only the field it is
 * about. The large page size is meant to bring all rows at once; comparisons between results
 * depend on that.
 */
async function rowsOf({ load, filter }: AnyList, change: object = {}): Promise<object[]> {
  return (await load({ page: 1, pageSize: 10_000, filter: { ...filter, ...change } })).rows
}

/** What no document has. */
const absent: Partial<Record<FilterField<object>['type'], unknown>> = {
  text: '无此', phone: '无此', days: { from: '2001-01-01', to: '2001-01-01' }, choice: { id: 987_654, name: '无此' },
}

// Each field is tried with a value that no document has, which must find nothing: a field that the
// service ignored would return the full list. Number and creator are also tried with the values of
// the first row, which must find exactly the rows that have them.
test.each(lists)('each field by which %s are looked up narrows them', async (_, make) => {
  const list = make(false) as AnyList
  const all = await rowsOf(list)
  const { by, number } = list.card(all[0]!)
  // Keyed by caption, because the lists may use different keys for the same field.
  const known: Partial<Record<string, string | null>> = { 单号: number, 录入人: by }
  for (const { key, type, caption, isOffered } of list.fields as FilterField<object>[]) {
    // The server knows these by their numbers alone.
    if (!absent[type] || key === 'period' as never || isOffered?.(list.filter) === false) continue
    expect(await rowsOf(list, { [key]: absent[type] }), caption).toEqual([])
    const name = known[caption]
    // Fields without a known value are only tested for finding nothing.
    if (!name) continue
    const found = all.filter((row) => [list.card(row).by, list.card(row).number].includes(name))
    // A choice is sent with an empty id, so here the name has to do the narrowing.
    expect(await rowsOf(list, { [key]: type === 'choice' ? { id: '', name } : name }), caption).toEqual(found)
  }
})

// The last entry, demands, is left out because its maker ignores `isOwnOnly`.
test.each(lists.slice(0, -1))('who may see only his own %s asks for no others', async (_, make) => {
  const [all, own] = await Promise.all([false, true].map((isOwnOnly) => rowsOf(make(isOwnOnly) as AnyList)))
  const { card } = make(true) as AnyList
  // The expected rows are picked from the full list by the creator on the card, so order and
  // content must match too.
  expect(own).toEqual(all!.filter((row) => card(row).by === admin!.name))
})

test('the stock is looked up on the one location that was chosen', async () => {
  // Any balance that lies on a real location and is above zero will do; `kwid` 0 means no
  // location.
  const { ckid: id, kwid } = world.ledger.balances({}).find((balance) => balance.kwid && balance.msl > 0)!
  const filter = { ...wholeInventory, isInStock: true, warehouse: { id, ckName: '' }, location: { id: kwid } }
  const { rows } = await inventoryEnvironment().load({ page: 1, pageSize: 10_000, filter })
  const there = world.ledger.balances({ kwid }).filter(({ msl }) => msl > 0).map(({ hpid }) => hpid)
  // Compared as sets, since one item can have several balances on a location, for instance one per
  // batch.
  expect(new Set(rows.map(({ hpid }) => hpid))).toEqual(new Set(there))
})
