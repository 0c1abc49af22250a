import type { PictureOwnerType } from '@/kw/api/orderDocApi'
import { hasRight, type Right } from '@/kw/company/rights'
import type { Path, Query, ScreenAddress } from '@/platform/navigation'

/** Every kind of document, as routes and requests name it. */
export type Kind = 'rk' | 'ck' | 'pd' | 'db' | 'cg' | 'xs' | 'ly' | 'cgxq' | 'df' | 'ds'

type Deed = 'add' | 'edit' | 'remove' | 'audit' | 'revoke' | 'execute'

/** What a kind of document is called and coded. How its lines are entered, the goods lines know. */
export interface KindFacts {
  /** One document. */
  caption: string
  /** The kind, where people choose between kinds. */
  name: string
  /** Code in queries about goods and their stock. */
  goodsCode: number
  /** Code when a document itself is meant: submitted again, handed to an approval, revoked. */
  documentCode?: number
  pictureOwner?: PictureOwnerType
  /** What everybody may do asks for none. */
  rights: Partial<Record<Deed, Right>>
  /** To see its prices and amounts; a kind without it has none. */
  priceRight?: Right
  /** The company's switch for them, where it can do without. */
  priceSwitch?: string
  form: Path
  /** Where its documents are listed. */
  list: ScreenAddress
  detail: Path
}

const ORDER = '/pageA/orderDetails/orderDetails'
const SCRAP = '/pageB/scrapList/scrapDetail/scrapDetail'

/** The tabs of the document list. Links know them by their places: a new one comes last. */
export const documentTabs = ['rk', 'ck', 'pd', 'db'] as const satisfies Kind[]

export type DocumentTab = typeof documentTabs[number]

const tabOf = (kind: DocumentTab) => `/pageC/docList/docList?current=${documentTabs.indexOf(kind)}` as const

export const kinds = {
  rk: {
    caption: '入库单', name: '入库单', goodsCode: 1, documentCode: 1, pictureOwner: 1,
    rights: { add: 'addStockIns', edit: 'editStockIns', remove: 'deleteStockIns', audit: 'auditStockIns' },
    priceRight: 'seeStockInPrices',
    form: '/pageC/addCkRk/addCkRk', list: tabOf('rk'), detail: '/pageA/contactOrder/contactOrder',
  },
  ck: {
    caption: '出库单', name: '出库单', goodsCode: 2, documentCode: 2, pictureOwner: 2,
    rights: { add: 'addStockOuts', edit: 'editStockOuts', remove: 'deleteStockOuts', audit: 'auditStockOuts' },
    priceRight: 'seeStockOutPrices',
    form: '/pageC/addCkRk/addCkRk', list: tabOf('ck'), detail: '/pageA/contactOrder/contactOrder',
  },
  pd: {
    caption: '盘点单', name: '盘点单', goodsCode: 3,
    rights: { add: 'addStockCounts', remove: 'deleteStockCounts' },
    form: '/pageC/addNewCheck/addNewCheck', list: tabOf('pd'), detail: '/pageC/docList/PDDetail/PDDetail',
  },
  db: {
    caption: '调拨单', name: '调拨单', goodsCode: 4, documentCode: 3, pictureOwner: 3,
    rights: { add: 'addTransfers', remove: 'deleteTransfers', audit: 'auditTransfers' },
    priceRight: 'seeStockInPrices',
    form: '/pageC/Transfer/Transfer', list: tabOf('db'), detail: '/pageC/docList/DBDetail/DBDetail',
  },
  cg: {
    caption: '采购单', name: '采购订单', goodsCode: 5, documentCode: 4, pictureOwner: 4,
    rights: {
      add: 'addPurchaseOrders', remove: 'deletePurchaseOrders', audit: 'auditPurchaseOrders', revoke: 'revokePurchaseOrders',
      execute: 'executePurchaseOrders',
    },
    priceRight: 'seePurchasePrices',
    form: '/pageA/order/purchase/purchase', list: '/pageA/order/purchaseList/purchaseList', detail: ORDER,
  },
  xs: {
    caption: '销售单', name: '销售订单', goodsCode: 6, documentCode: 5, pictureOwner: 5,
    rights: {
      add: 'addSalesOrders', remove: 'deleteSalesOrders', audit: 'auditSalesOrders', revoke: 'revokeSalesOrders',
      execute: 'executeSalesOrders',
    },
    priceRight: 'seeSalesPrices',
    form: '/pageA/order/sale/sale', list: '/pageA/order/saleList/saleList', detail: ORDER,
  },
  ly: {
    caption: '领用单', name: '领用申请', goodsCode: 8, documentCode: 6, pictureOwner: 6,
    rights: {
      add: 'addRequisitions', remove: 'executeRequisitions', audit: 'auditRequisitions', revoke: 'revokeRequisitions',
      execute: 'executeRequisitions',
    },
    form: '/pageA/order/claim/claim', list: '/pageA/order/claimList/claimList', detail: ORDER,
  },
  cgxq: {
    caption: '采购需求单', name: '采购需求', goodsCode: 5, documentCode: 7, pictureOwner: 9,
    rights: { add: 'addDemands', edit: 'editDemands', remove: 'deleteDemands', audit: 'auditDemands' },
    priceRight: 'seePurchasePrices', priceSwitch: '采购需求允许填写金额',
    form: '/pageA/order/procurementDemand/procurementDemand',
    list: '/pageA/order/procurementDemandList/procurementDemandList',
    detail: '/pageA/order/procurementDemandList/procurementDemandDetail/procurementDemandDetail',
  },
  df: {
    caption: '报废单', name: '报废申请', goodsCode: 2, documentCode: 10, pictureOwner: 13,
    rights: {
      add: 'addScraps', edit: 'editScraps', remove: 'deleteScraps', audit: 'auditScraps', revoke: 'revokeScraps',
      execute: 'executeScraps',
    },
    form: '/pageB/scrapList/scrap/scrap', list: '/pageB/scrapList/scrapList?pageSource=1', detail: SCRAP,
  },
  ds: {
    caption: '报损单', name: '报损申请', goodsCode: 2, documentCode: 11, pictureOwner: 14,
    rights: { add: 'addLosses', edit: 'editLosses', remove: 'deleteLosses', audit: 'auditLosses', revoke: 'revokeLosses' },
    form: '/pageB/scrapList/scrap/scrap', list: '/pageB/scrapList/scrapList?pageSource=2', detail: SCRAP,
  },
} as const satisfies Record<Kind, KindFacts>

/** Whether a screen is about goods to be scrapped, or about lost ones. */
export function scrapKindOf(query: Query): 'df' | 'ds' {
  return query.number('pageSource') === 2 ? 'ds' : 'df'
}

export function isKind(text: string): text is Kind {
  return Object.hasOwn(kinds, text)
}

export function mayDo(deed: Deed, kind: Kind): boolean {
  const right = (kinds[kind] as KindFacts).rights[deed]
  return !right || hasRight(right)
}
