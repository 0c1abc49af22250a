import { readSession } from '@/kw/api/session'
import type { SharedView } from '@/kw/api/sharedView'
import { type Access, isRequisitioner, mayOpen, type Right, showsOwnOnly } from '@/kw/company/rights'
import { type DocumentTab, documentTabs, type Kind, type KindFacts, kinds, scrapKindOf } from '@/kw/documents/kinds'
import { isForRequisitioner } from '@/kw/session/requisitioner'
import { hostOffers } from '@/platform/hostBridge'
import { parseAddress, Query, type Route } from '@/platform/navigation'

/** Several entries can lead to one screen, each with a query of its own. */
export type Asks = Access | ((query: Query) => Access)

/** What the route table says of a screen to those who lead there. */
interface ScreenForSome extends Route {
  asks?: Asks
  isForAll?: boolean
  isShared?: boolean
}

const rightsToSee: Record<DocumentTab, Right[]> = {
  rk: ['seeStockIns', 'seeOwnStockIns'], ck: ['seeStockOuts', 'seeOwnStockOuts'], pd: ['seeStockCounts'], db: ['seeTransfers'],
}

const rightsToSeeOrders = {
  cg: { rights: ['seePurchaseOrders'], ownRight: 'seeOwnPurchaseOrders' },
  xs: { rights: ['seeSalesOrders'], ownRight: 'seeOwnSalesOrders' },
  ly: { rights: ['seeRequisitions'], ownRight: 'seeOwnRequisitions' },
} satisfies Partial<Record<Kind, Access>>

type OrderKind = keyof typeof rightsToSeeOrders

function does(deed: 'add' | 'edit' | 'execute', kind: Kind): Access {
  const right = (kinds[kind] as KindFacts).rights[deed]
  return right ? { rights: [right] } : {}
}

const adds = (kind: Kind) => does('add', kind)
const orderKindOf = (text: string) => Object.hasOwn(rightsToSeeOrders, text) ? text as OrderKind : 'cg'

/** For whom a screen is: the route table says it, once for the entries that lead there and for links. */
export const who = {
  adds,
  managesUsers: { rights: ['manageUsers'] },
  changesSettings: { rights: ['changeSettings'] },
  seesAnalyses: { rights: ['seeAnalyses'] },
  seesStatistics: { rights: ['seeStatisticsDetails'] },

  seesStock: { rights: ['seeStock'] },
  changesGoods: { refusals: ['editGoods'] },
  entersGoods: (query: Query): Access => query.text('type') === 'edit' ? who.changesGoods : { rights: ['addGoods'] },
  seesAssets: (query: Query): Access => isForRequisitioner(query) ? { rights: ['seeAllAssets'] } : {},

  /** The list shows all kinds to whoever may open it. */
  seesDocuments: { refusals: Object.values(rightsToSee).flat() },
  /** His own ones he sees kind by kind. */
  listsDocuments: (query: Query): Access => query.has('ismydoc')
    ? { rights: rightsToSee[documentTabs[query.number('current') ?? 0] ?? 'rk'] }
    : who.seesDocuments,
  entersStock: (query: Query): Access => does(query.flag('edit') ? 'edit' : 'add', query.text('pageType') === 'rk' ? 'rk' : 'ck'),

  /** Everybody sees what he has ordered himself, and who may only ask for things nothing else. */
  seesOrders: (kind: OrderKind) => (query: Query): Access => {
    if (isForRequisitioner(query)) return kind === 'ly' ? adds('ly') : { rights: [] }
    return query.has('onlyApply') ? {} : rightsToSeeOrders[kind]
  },
  changesOrders: (query: Query): Access => who.seesOrders(orderKindOf(query.text('pageType')))(query),
  executesOrders: (query: Query): Access => does('execute', orderKindOf(query.text('type') || query.text('pageType'))),
  seesDemands: (query: Query): Access => isForRequisitioner(query) ? adds('cgxq') : { rights: ['seeDemands'] },
  changesDemands: does('edit', 'cgxq'),
  seesScraps: (query: Query): Access => isForRequisitioner(query) ? adds(scrapKindOf(query)) : {},
  entersScraps: (query: Query): Access => adds(scrapKindOf(query)),

  listsPartners: (query: Query): Access => ({ rights: [query.text('pageType') === '1' ? 'seeSuppliers' : 'seeCustomers'] }),
  seesPartners: { rights: ['seeCustomers', 'seeSuppliers'] },
  addsPartners: { rights: ['addSuppliers', 'addCustomers'] },
} satisfies Record<string, Access | ((...given: never[]) => Asks)>

let table: readonly ScreenForSome[] = []

/** The route table leads to every screen, also to those that ask here: so it is handed in at the start. */
export function knowScreens(screens: readonly ScreenForSome[]): void {
  table = screens
}

function screenAt(path: string): ScreenForSome | undefined {
  return table.find((known) => known.path === path)
}

/** What the screen at this address asks of whom an entry or a link leads there. */
export function accessTo(address: string): Access {
  const { path, texts } = parseAddress(address)
  const asks = screenAt(path)?.asks ?? {}
  return typeof asks === 'function' ? asks(new Query(texts, {})) : asks
}

/** What a link may open, or somebody who types an address. A mistyped one leads home, none to the entry. */
export function mayBeLinked(address: string): boolean {
  const { path } = parseAddress(address)
  const screen = screenAt(path)
  if (!screen) return path === '/'
  if (sharedViewIn(address)) return true
  if (isRequisitioner() && !screen.isForAll) return false
  // A host app answers for what it opens, and the server for what somebody without a session gets.
  if (hostOffers('finishPage') || !readSession()) return true
  const access = accessTo(address)
  return mayOpen(access) && !showsOwnOnly(access)
}

/** A link that shares a document brings the token with which it is read. */
export function sharedViewIn(address: string): SharedView | undefined {
  const { path, texts: { token, url = '' } } = parseAddress(address)
  return token && screenAt(path)?.isShared ? { token, url } : undefined
}
