/*
 * Answers the history of stock documents: those of one direction that the user may see, narrowed
 * by the request, latest first. Control runs from matches, which settles what belongs to the
 * history, to stockHistory, which counts that list by status and picks one status for the rows,
 * and on to stockRow, which shapes them. It only reads from the world.
 */
import { exact, piecesOf } from '@/service/ledger'
import {
  byId, contains, creatorOf, departmentName, isWithin, mayUseWarehouse, picturesOf, warehouseName,
} from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { capitalised, compare, page } from '@/service/reply'
import { shipmentOf } from '@/service/shipments'
import { sees, viewRights } from '@/service/viewRights'
import type { StockDocument, User, World } from '@/service/world'
import { defineOperations, type Handler } from './define'

const stockHistory: Handler = ({ query, user, world }) => {
  const found = world.stockDocuments
    .filter((document) => matches(world, user, document, query))
    .toSorted((one, other) => compare(dayOf(other), dayOf(one)) || other.id - one.id)
  // Here 0 is a status of its own, the one counted as checktotal, and does not mean all. The rows
  // are of exactly one status, while the counts cover the list before this choice.
  const status = query.number('status')
  const count = (wanted: number) => found.filter((document) => document.status === wanted).length
  return capitalised(page(
    found.filter((document) => document.status === status).map((document) => stockRow(world, document)), query, {
      finishtotal: count(4), checktotal: count(0), comfirmTotal: count(3), refusetotal: count(-1), checkingTotal: count(2),
    },
  ))
}

/**
 * Both names lead to the same handler. It is a const read while the module loads, so it must be
 * defined above.
 */
export const documentListOperations = defineOperations({
  apprkckhistoryquery_1_0: stockHistory,
  apprkckhistoryquery: stockHistory,
})

/**
 * A document without a date goes by the first ten characters of lrsj. Sorting and the date range
 * both ask here, so they agree on the day.
 */
function dayOf({ mvdt, lrsj }: StockDocument): string {
  return mvdt || lrsj.slice(0, 10)
}

/** Everything that the request narrows the history to, but for the status, by which the documents are counted. */
function matches(world: World, user: User, document: StockDocument, query: Parameters): boolean {
  const { direction, ckid, lrrid, mvdh, dwName, custom } = document
  // The direction also picks the view right, so it is compared with the request first.
  if (direction !== query.number('mytype') || !mayUseWarehouse(user, ckid) || !sees(world, user, viewRights.stock[direction], document)) return false
  if (query.flag('ismydoc') && lrrid !== user.id) return false
  const enteredBy = creatorOf(world, document)
  const shipments = query.ids('shipmentStatuss')
  const day = dayOf(document)
  // Pairs a field of the request with the document's text. place runs from 0 to 7, matching Res1
  // with res1 and so on up to Res8 with res8: capital in the request, small in custom. Without an
  // order, ordIndex has undefined to compare with.
  const texts: [wanted: string, found: string | undefined][] = [
    ['mvdh', mvdh], ['ordIndex', byId(world.orders, document.orderid)?.orderindex], ['dwName', dwName],
    ['depName', departmentName(world, document.depid)], ['lrr', enteredBy], ['lyr', document.lyr],
    ['jbr', document.jbr], ['bz', document.bz], ['tel', document.tel],
    ...Array.from({ length: 8 }, (_, place): [string, string] => [`Res${place + 1}`, String(custom[`res${place + 1}`] ?? '')]),
  ]
  // For shipment statuses one match is enough, and a document that has none counts as 0: if 0 and
  // 2 are asked for, it is found.
  return contains(query.text('complexfiled'), mvdh, dwName, enteredBy)
    && texts.every(([field, value]) => !query.has(field) || contains(query.text(field), value))
    && (!query.has('ckid') || query.number('ckid') === ckid)
    && (!query.has('actType') || query.text('actType') === document.actType)
    && isWithin(day, query, 'statrtime', 'endtime')
    && (!query.flag('isOnlyShowTempRkDoc') || Boolean(document.isTempRk))
    && (!shipments.length || shipments.includes(shipmentOf(world, document).shipmentStatus ?? 0))
}

function stockRow(world: World, document: StockDocument) {
  const { id, mvdh, mvdt, status, actType, lrsj, lines, direction, shyj, shr, shsj } = document
  // The direction serves as the kind under which pictures are looked up. A document without lines
  // has the amount 0. Unlike in matches, a missing shipment status is passed on as it is, not as
  // 0.
  return {
    id, mvdh, mvdt, status, actType, lrsj, lrr: creatorOf(world, document),
    ckName: warehouseName(world, document.ckid),
    depName: departmentName(world, document.depid), dwName: document.dwName,
    amount: exact(lines.reduce((sum, { zj }) => sum + zj, 0)), itemcount: piecesOf(lines),
    imageurls: picturesOf(world, direction, id).map(({ path }) => path),
    // Nobody has audited it yet.
    shyj: shr ? shyj : null, shr, shsj, isTempRk: document.isTempRk ?? false,
    shipmentStatus: shipmentOf(world, document).shipmentStatus,
  }
}
