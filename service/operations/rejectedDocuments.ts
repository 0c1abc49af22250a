/*
 * Counts the user's own rejected documents of seven kinds and builds one flat object from them,
 * with a number and a sentence for each kind. Stock documents are counted only in warehouses the
 * user may use.
 */
import { demands } from '@/service/demands'
import { mayUseWarehouse } from '@/service/lookups'
import { ok } from '@/service/reply'
import { defineOperations } from './define'

export const rejectedDocumentOperations = defineOperations({
  /** How many of the user's own documents an auditor has rejected: for each kind its number, then its description. */
  querymyrejectdoc({ user, world }) {
    const own = ({ lrrid }: { lrrid: number }) => lrrid === user.id
    const stock = (direction: number) => world.stockDocuments.filter((document) =>
      own(document) && document.direction === direction && document.status === -1 && mayUseWarehouse(user, document.ckid))
    // Orders mark a rejection with status 1, unlike the other kinds, which use -1.
    const orders = (dirc: number) => world.orders.filter((order) => own(order) && order.dirc === dirc && order.status === 1)
    const counts = [
      ['rk', 'rkrejectmsl', '入库单', stock(1)],
      ['ck', 'ckrejectmsl', '出库单', stock(2)],
      ['transm', 'transmrejectmsl', '调拨单', world.transfers.filter((transfer) => own(transfer) && transfer.actStatus === -1)],
      ['cg', 'cgrejectmsl', '采购单', orders(0)],
      ['sale', 'salerejectmsl', '销售单', orders(1)],
      ['ly', 'lyrejectmsl', '领用申请', orders(2)],
      ['purRequire', 'purRequireRejectMsl', '采购需求', demands(world).filter((demand) => own(demand) && demand.status === -1)],
    ] as const
    // Three rejected inbound documents give rkrejectmsl 3 and rkrejectdescribe "3张入库单被驳回"; with
    // none, the number is 0 and the sentence is empty.
    return ok(Object.fromEntries(counts.flatMap(([prefix, key, caption, { length }]) => [
      [key, length], [`${prefix}rejectdescribe`, length ? `${length}张${caption}被驳回` : ''],
    ])))
  },
})
