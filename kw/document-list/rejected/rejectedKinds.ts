/*
 * Ties each kind of document that can be rejected to its counter in the server's reply, its
 * caption and a function that makes its list. No list is made before its `documents` is called.
 * The row types differ, so `ofAnyKind` hides them and a caller can treat all kinds alike.
 */
import type { querymyrejectdoc } from '@/kw/api/generalApi'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { rejectedDemands } from '@/kw/demands'
import { resubmit } from '@/kw/documents/actions/readyMade'
import type { DocumentCards } from '@/kw/documents/list/documentList'
import { rejectedStockDocuments } from '@/kw/stock-documents'
import { transferList } from '@/kw/transfers'
import { type OrderCopies, rejectedOrders } from './orders'

export type RejectedCounts = Awaited<ReturnType<typeof querymyrejectdoc>>['data']['resData']

/** The user's own rejected documents of one kind. */
export interface RejectedDocuments<Row extends object = object> extends DocumentCards<Row> {
  load: (request: PageRequest<undefined>) => Promise<Page<Row>>
  /** What is done with them here leaves them rejected, so that no other kind takes their place. */
  staysInSight?: boolean
}

/**
 * `counter` must be a key of the reply type, so a misspelt one does not compile.
 */
interface RejectedKind {
  counter: keyof RejectedCounts
  caption: string
  documents: () => RejectedDocuments
}

/** In the order of their chips. */
export function rejectedKinds(copies: OrderCopies): RejectedKind[] {
  // Every call of `documents` makes a new list. The three kinds of orders get the same `copies`,
  // so a target chosen in one is preselected in the others.
  return [
    { counter: 'rkrejectmsl', caption: '入库单', documents: () => ofAnyKind(rejectedStockDocuments('rk')) },
    { counter: 'ckrejectmsl', caption: '出库单', documents: () => ofAnyKind(rejectedStockDocuments('ck')) },
    { counter: 'transmrejectmsl', caption: '调拨单', documents: () => ofAnyKind(rejectedTransfers()) },
    { counter: 'cgrejectmsl', caption: '采购单', documents: () => ofAnyKind(rejectedOrders('cg', copies)) },
    { counter: 'salerejectmsl', caption: '销售单', documents: () => ofAnyKind(rejectedOrders('xs', copies)) },
    { counter: 'lyrejectmsl', caption: '领用申请', documents: () => ofAnyKind(rejectedOrders('ly', copies)) },
    { counter: 'purRequireRejectMsl', caption: '采购需求', documents: () => ofAnyKind(rejectedDemands()) },
  ]
}

/** Only the kind itself ever sees its rows. */
function ofAnyKind<Row extends object>(documents: RejectedDocuments<Row>): RejectedDocuments {
  // Functions that take a `Row` do not fit where any object may come, hence the way through
  // `unknown`. It holds as long as rows go back only to the documents that loaded them.
  return documents as unknown as RejectedDocuments
}

/**
 * Reuses the ordinary list of transfers, but replaces its tags and all its actions.
 */
function rejectedTransfers() {
  const list = transferList({ status: 1, isOwnOnly: true, partnerName: '' })
  type Row = Parameters<typeof list.open>[0]
  return {
    ...list,
    // The request carries no filter of its own, so the one made from status 1 and `isOwnOnly` is
    // put in; without it the list would not be narrowed.
    load: (request: PageRequest<undefined>) => list.load({ ...request, filter: list.filter }),
    card: (row: Row) => ({ ...list.card(row), tags: [{ text: '被驳回', tone: 'bad' as const }] }),
    actions: {
      resubmit: resubmit<Row>('db', { id: ({ id }) => id, isOffered: ({ actStatus }) => actStatus === -1 }),
    },
  }
}
