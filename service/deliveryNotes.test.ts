// @vitest-environment node
import { expect, it } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService } from './server'

it('sends a stock-out once, has it signed for once, and takes its goods back only when the note is gone', () => {
  // The clock is fixed because the number of the note, FH-20240305001, is made from the date.
  const service = createService({ settings, now: () => new Date(2024, 2, 5, 12) })
  const [world] = service.cloud.worlds as [typeof service.world]
  const call = (operation: OperationKey, body: object) => callOperation(service, world, operation, body)
  // Goods with serial numbers, a stop or a stock-out limit are passed over, so that a plain line
  // of one piece is accepted.
  const goods = world.goods.find((item) => !item.isNeedSerialNo && !item.stopped && item.cklimitmsl === null)!
  const { resData: mid } = call('addck', {
    mvdt: '2024-03-05', ckid: world.warehouses[0]!.id, acttype: '销售出库', isconfirm: true, crklist: [{ hpid: goods.id, msl: 1 }],
  })
  const { mvdh } = world.stockDocuments.find(({ id }) => id === mid)!
  // The note refers to its document by number and not by id, and the empty `shipmentNo` leaves the
  // numbering to the service.
  const note = { id: 0, relatedDocNo: mvdh, shipmentNo: '', shipmentDate: '2024-03-05 12:00:00', isRecipientDesignated: false }
  const stockOut = { mids: [mid], rkcktype: 2 }

  const { resData: { id } } = call('add_shipment', note)
  expect(call('shipment_detail', { isDocNo: true, docNo: mvdh }).resData).toMatchObject({ id, shipmentNo: 'FH-20240305001' })
  expect(call('add_shipment', note).errorMsg).toBe('该出库单已发货')
  expect(call('deleteCKRK', stockOut).errorMsg).toContain('请先删除发货单')
  // Once the note is deleted, the same stock-out can be sent again, which the second
  // `add_shipment` relies on.
  const deletion = { docNo: mvdh, ids: [id] }
  expect(call('del_shipments', deletion).status).toBe(true)

  const { resData: second } = call('add_shipment', note)
  // The date is given with slashes and must come back with dashes.
  const receipt = { shipmentId: second.id, signer: '陈收货', signTime: '2024/03/05', isManual: true }
  expect(call('add_receipt', receipt).status).toBe(true)
  expect(call('shipment_detail', { shipmentId: second.id }).resData).toMatchObject({ shipmentStatus: 3, signTime: '2024-03-05' })
  // After signing, neither a second receipt nor the deletion of the note is accepted.
  for (const refused of [call('add_receipt', receipt), call('del_shipments', { ...deletion, ids: [second.id] })]) {
    expect(refused.errorMsg).toContain('已签收')
  }
  // With a signed note the stock-out itself cannot be revoked either.
  expect(call('revokerkck', stockOut).errorMsg).toContain('已由客户签收')
})
