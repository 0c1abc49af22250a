/*
 * Keeps the delivery notes that accompany finished stock-outs, from dispatch to signature. A note
 * is created with status 2 and gets 3 when it is signed for; `noteUnderWay` guards changes,
 * receipts and deletions, so a signed note stays as it is. Input is read and checked by `readNote`
 * before anything is stored. The notes live in the array that `shipments` returns for the world,
 * which is changed in place.
 */
import { documentNumber } from '@/service/booking'
import { readDay } from '@/service/documentEntry'
import { piecesOf } from '@/service/ledger'
import { byId, goodsRows, mayUseWarehouse, timestamp, today } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { insist, ok, page } from '@/service/reply'
import { contentOf, type Shipment, shipmentOf, shipments } from '@/service/shipments'
import type { World } from '@/service/world'
import { defineOperations } from './define'

export const deliveryNoteOperations = defineOperations({
  add_shipment({ query, user, world }) {
    const notes = shipments(world)
    const id = query.number('id')
    const entry = readNote(world, query, id)
    // With an id this is an edit: only the entered fields are replaced, while the link to the
    // stock-out, its lines and the creator stay.
    if (id) {
      Object.assign(noteUnderWay(world, id), entry)
      return ok({ id })
    }
    // A new note needs a finished stock-out (direction 2, status 4) from a warehouse the user may
    // use.
    const document = world.stockDocuments.find(({ mvdh }) => mvdh === query.text('relatedDocNo'))
    insist(document?.direction === 2 && mayUseWarehouse(user, document.ckid), '出库单不存在')
    insist(document.status === 4, '出库单未完成，不能发货')
    // Status 1 stands for not yet sent, so a second note for the same stock-out is refused.
    insist(shipmentOf(world, document).shipmentStatus === 1, '该出库单已发货')
    // `contentOf` is spread after the entry, so where both have a field, the stock-out's value
    // wins.
    const note: Shipment = {
      ...entry, ...contentOf(document), id: world.nextId(), shipmentStatus: 2,
      operationPerson: user.name, createTime: timestamp(world),
      signer: '', signerPhone: '', signTime: '', signMethod: '', signOperationPerson: '', signRemark: '',
    }
    notes.push(note)
    return ok({ id: note.id })
  },

  /** By its id, or by a scanned number: its own, or that of its stock-out. */
  shipment_detail({ query, world }) {
    const number = query.text('docNo')
    const notes = shipments(world)
    // The note's own number is tried first; a stock-out's number counts only if no note bears it.
    const note = query.flag('isDocNo')
      ? notes.find(({ shipmentNo }) => shipmentNo === number) ?? notes.find(({ relatedDocNo }) => relatedDocNo === number)
      : byId(notes, query.number('shipmentId'))
    insist(note, '发货单不存在')
    // The lines are held back here; `shipment_items_list` answers them in pages.
    return ok({ ...note, lines: undefined })
  },

  shipment_items_list({ query, user, world }) {
    const note = byId(shipments(world), query.number('shipmentId'))
    insist(note, '发货单不存在')
    // One row per line in the same order, so `place` finds the goods of a line even when an item
    // occurs twice.
    const goods = goodsRows(world, user, note.lines.map(({ hpid }) => byId(world.goods, hpid)!))
    const rows = note.lines.map(({ msl }, place) => {
      const { HPMC, HPBM, GGXH, SCCS, JLDW, ImageURL, CompressImageURL } = goods[place]!
      return { hpmc: HPMC, hpbm: HPBM, ggxh: GGXH, sccs: SCCS, jldw: JLDW, msl, imageUrl: ImageURL, compressImageUrl: CompressImageURL }
    })
    // The sum covers all lines of the note, not just the page asked for.
    return page(rows, query, { sum: { msl: piecesOf(note.lines) } })
  },

  add_receipt({ query, user, world }) {
    const note = noteUnderWay(world, query.number('shipmentId'))
    const [signer, isManual] = [query.text('signer').trim(), query.flag('isManual')]
    insist(signer, '签收人不能为空')
    // If the note is reserved for 甲, a scan signed by 乙 is refused, but a manual receipt with 乙
    // goes through.
    insist(isManual || !note.isRecipientDesignated || signer === note.deliveryRecipient, `该发货单只能由${note.deliveryRecipient}签收`)
    Object.assign(note, {
      shipmentStatus: 3, signer, signerPhone: query.text('signerPhone'), signRemark: query.text('signRemark'),
      signTime: readDay(query.text('signTime')) || today(world), signMethod: isManual ? '手动签收' : '扫码签收',
      signOperationPerson: user.name,
    })
    return ok()
  },

  del_shipments({ query, world }) {
    const notes = shipments(world)
    // All notes are looked up and checked before the first is removed, so one that is signed or
    // unknown stops the deletion with nothing lost.
    const found = query.ids('ids').map((id) => noteUnderWay(world, id))
    insist(found.every(({ relatedDocNo }) => relatedDocNo === query.text('docNo')), '发货单不存在')
    for (const note of found) notes.splice(notes.indexOf(note), 1)
    return ok()
  },
})

/**
 * Finds a note that can still be changed, and refuses unknown ones and those no longer at status
 * 2.
 */
function noteUnderWay(world: World, id: number): Shipment {
  const note = byId(shipments(world), id)
  insist(note, '发货单不存在')
  insist(note.shipmentStatus === 2, `${note.shipmentNo}已签收`)
  return note
}

function readNote(world: World, query: Parameters, id: number) {
  // A blank number is replaced by the next free one, on an edit as well.
  const shipmentNo = query.text('shipmentNo').trim() || nextNumber(world)
  // Leaving out the note's own id lets an edit keep its number.
  insist(!shipments(world).some((other) => other.shipmentNo === shipmentNo && other.id !== id), `发货单号${shipmentNo}已存在`)
  const shipmentDate = query.text('shipmentDate')
  insist(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(shipmentDate), '发货时间有误')
  const isRecipientDesignated = query.flag('isRecipientDesignated')
  const [deliveryRecipient, deliveryRecipientPhone] = [query.text('deliveryRecipient'), query.text('deliveryRecipientPhone')]
  // Naming a designated recipient takes both name and phone; otherwise either may be empty.
  insist(!isRecipientDesignated || (deliveryRecipient && deliveryRecipientPhone), '请填写收货人和电话')
  return {
    shipmentNo, shipmentDate, isRecipientDesignated, deliveryRecipient, deliveryRecipientPhone,
    customerID: query.number('customerID'), customerName: query.text('customerName'),
    projectID: query.number('projectID'), projectName: query.text('projectName'),
    deliveryAddress: query.text('deliveryAddress'), DeliveryRecipientId: query.text('DeliveryRecipientId'), remark: query.text('remark'),
  }
}

/**
 * Numbers start with `FH-` and are worked out from today's date and the numbers already given.
 */
function nextNumber(world: World): string {
  return documentNumber(world, 'FH-', today(world), shipments(world).map(({ shipmentNo }) => shipmentNo))
}
