/*
 * Merges the operation sets of the separate areas into two lookup objects, each going from an
 * operation's name to its handler. Every area builds its own set in its own module; the two lists
 * here collect the sets, and the merge happens once, when this module is loaded. The sign-in
 * module feeds both sides: its account set goes with the ordinary operations, its sign-in set with
 * the public ones. A set that is imported but left out of both lists does not reach either lookup.
 */
import type { Operations, PublicOperations } from './define'
import { deliveryNoteOperations } from './deliveryNotes'
import { demandConversionOperations } from './demandConversion'
import { demandEntryOperations } from './demandEntry'
import { demandOperations } from './demands'
import { documentListOperations } from './documentList'
import { functionSwitchOperations } from './functionSwitches'
import { goodsOperations } from './goods'
import { goodsFormOperations } from './goodsForm'
import { goodsLineOperations } from './goodsLines'
import { goodsViewOperations } from './goodsViews'
import { homeOperations } from './home'
import { invitationOperations } from './invitations'
import { masterListOperations } from './masterLists'
import { orderChangeOperations } from './orderChange'
import { orderEntryOperations } from './orderEntry'
import { orderExecutionOperations } from './orderExecution'
import { orderOperations } from './orders'
import { partnerOperations } from './partners'
import { pictureOperations } from './pictures'
import { printingOperations } from './printing'
import { projectOperations } from './projects'
import { rejectedDocumentOperations } from './rejectedDocuments'
import { reminderOperations } from './reminders'
import { salesAnalysisOperations } from './salesAnalyses'
import { scrapOperations } from './scrap'
import { sessionOperations } from './session'
import { settingOperations } from './settings'
import { shelfOperations } from './shelves'
import { accountOperations, signInOperations } from './signIn'
import { simpleAccountOperations } from './simpleAccounts'
import { statisticsOperations } from './statistics'
import { stockAnalysisOperations } from './stockAnalyses'
import { stockCountOperations } from './stockCounts'
import { stockDocumentDetailOperations } from './stockDocumentDetail'
import { stockDocumentOperations } from './stockDocuments'
import { tradeAnalysisOperations } from './tradeAnalyses'
import { transferOperations } from './transfers'
import { treeOperations } from './trees'
import { userGroupOperations } from './userGroups'
import { userOperations } from './users'
import { warehouseOperations } from './warehouses'
import { warningOperations } from './warnings'

/** One line per area; a key that two areas answer is a mistake that the tests report. */
export const operationSets: Operations[] = [
  accountOperations,
  deliveryNoteOperations,
  demandConversionOperations,
  demandEntryOperations,
  demandOperations,
  documentListOperations,
  functionSwitchOperations,
  goodsOperations,
  goodsFormOperations,
  goodsLineOperations,
  goodsViewOperations,
  homeOperations,
  invitationOperations,
  masterListOperations,
  orderChangeOperations,
  orderEntryOperations,
  orderExecutionOperations,
  orderOperations,
  partnerOperations,
  pictureOperations,
  printingOperations,
  projectOperations,
  rejectedDocumentOperations,
  reminderOperations,
  salesAnalysisOperations,
  scrapOperations,
  settingOperations,
  shelfOperations,
  simpleAccountOperations,
  statisticsOperations,
  stockAnalysisOperations,
  stockCountOperations,
  stockDocumentDetailOperations,
  stockDocumentOperations,
  tradeAnalysisOperations,
  transferOperations,
  treeOperations,
  userGroupOperations,
  userOperations,
  warehouseOperations,
  warningOperations,
]

/**
 * These sets have a type of their own and stay out of `operationSets`, so their keys do not turn
 * up in `operations`. A set belongs in one list or the other, according to the type that its
 * module gives it.
 */
export const publicOperationSets: PublicOperations[] = [
  sessionOperations,
  signInOperations,
]

/**
 * Copying runs from left to right, so for a repeated key the handler of the later set would
 * replace the earlier one without an error. The merged object no longer shows such a clash; only
 * the separate sets do. The empty first argument is the target: without it the first area's own
 * set would be filled with everybody's handlers.
 */
export const operations: Operations = Object.assign({}, ...operationSets)
export const publicOperations: PublicOperations = Object.assign({}, ...publicOperationSets)
