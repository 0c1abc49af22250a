import { readProfile, type UserProfile } from '@/kw/api/session'

/** What a user may do, by the place at which the server's rights text says so. "Own" is what he has entered himself. */
export const rights = {
  manageUsers: 0,
  changeSettings: 1,
  seeStock: 9,
  addGoods: 10,
  stopGoods: 15,
  editGoods: 16,
  seeSuppliers: 20,
  addSuppliers: 21,
  editSuppliers: 22,
  seeCustomers: 25,
  addCustomers: 26,
  editCustomers: 27,
  seeStockIns: 30,
  addStockIns: 31,
  editStockIns: 32,
  deleteStockIns: 33,
  auditStockIns: 34,
  seeOwnStockIns: 36,
  seeStockOuts: 40,
  addStockOuts: 41,
  editStockOuts: 42,
  deleteStockOuts: 43,
  auditStockOuts: 44,
  seeOwnStockOuts: 46,
  seeStockCounts: 50,
  addStockCounts: 51,
  deleteStockCounts: 53,
  seeTransfers: 60,
  addTransfers: 61,
  deleteTransfers: 63,
  auditTransfers: 64,
  sendTransfers: 69,
  receiveTransfers: 169,
  addPurchaseOrders: 70,
  seeOwnPurchaseOrders: 71,
  seePurchaseOrders: 72,
  auditPurchaseOrders: 75,
  deletePurchaseOrders: 77,
  executePurchaseOrders: 78,
  revokePurchaseOrders: 166,
  addSalesOrders: 80,
  seeOwnSalesOrders: 81,
  seeSalesOrders: 82,
  auditSalesOrders: 85,
  deleteSalesOrders: 87,
  executeSalesOrders: 88,
  revokeSalesOrders: 167,
  addRequisitions: 90,
  seeOwnRequisitions: 91,
  seeRequisitions: 92,
  auditRequisitions: 95,
  /** Deletes them, too. */
  executeRequisitions: 97,
  revokeRequisitions: 168,
  addDemands: 187,
  editDemands: 188,
  deleteDemands: 189,
  auditDemands: 190,
  seeDemands: 191,
  addScraps: 211,
  auditScraps: 213,
  executeScraps: 214,
  editScraps: 225,
  deleteScraps: 226,
  revokeScraps: 227,
  addLosses: 215,
  auditLosses: 217,
  editLosses: 228,
  deleteLosses: 229,
  revokeLosses: 230,
  seeAllAssets: 165,
  seeAnalyses: 110,
  seeStatisticsDetails: 170,
  seeStatisticsAmounts: 171,
  seeStockAmounts: 120,
  seeStockInPrices: 122,
  seeStockOutPrices: 124,
  enterPriceIn: 121,
  enterPriceOut: 157,
  seeReferencePriceIn: 158,
  seeReferencePriceOut: 159,
  seePurchasePrices: 160,
  enterPayments: 161,
  seeSalesPrices: 162,
  enterReceipts: 163,
  /** Simple accounts see stock only with this one. */
  seeStockAsSimpleAccount: 198,
} as const

export type Right = keyof typeof rights

/** Nothing stored grants nothing. */
export function hasRight(right: Right, profile: UserProfile | undefined = readProfile()): boolean {
  return profile?.rights?.[rights[right]] === '1'
}

/** For what is open to everybody whom the server has not refused it; a rights text too short to say so refuses nothing. */
export function isRefused(right: Right, profile: UserProfile | undefined = readProfile()): boolean {
  return profile?.rights?.[rights[right]] === '0'
}

/** A simple account may only ask for things, and sees no more than that takes. */
export function isRequisitioner(profile: UserProfile = readProfile()): boolean {
  return Boolean(profile.isPublic)
}

/** Simple accounts see stock only with a right of their own. */
export function seesStock(profile: UserProfile = readProfile()): boolean {
  return !isRequisitioner(profile) || hasRight('seeStockAsSimpleAccount', profile)
}

/** What a screen asks of whom an entry or a link leads there. One without any of it is for everybody. */
export interface Access {
  /** Any of these rights opens it. */
  rights?: readonly Right[]
  /** With none of `rights` but this one, it shows what the user has entered himself. */
  ownRight?: Right
  /** Closed only when all of these are refused. */
  refusals?: readonly Right[]
}

export function mayOpen({ rights, ownRight, refusals }: Access, user?: UserProfile): boolean {
  if (refusals) return refusals.some((right) => !isRefused(right, user))
  return !rights || hasOne(rights, user) || (ownRight !== undefined && hasRight(ownRight, user))
}

export function showsOwnOnly({ rights = [], ownRight }: Access, user?: UserProfile): boolean {
  return ownRight !== undefined && hasRight(ownRight, user) && !hasOne(rights, user)
}

function hasOne(rights: readonly Right[], user?: UserProfile): boolean {
  return rights.some((right) => hasRight(right, user))
}
