import { demands } from '@/service/demands'
import { may, mayUseWarehouse, setting } from '@/service/lookups'
import { orderKinds } from '@/service/orderKinds'
import { openReminders } from '@/service/reminders'
import { ok } from '@/service/reply'
import { sees, seesTransfer, viewRights } from '@/service/viewRights'
import { profileOf } from '@/service/signIn'
import { awaitsSending, isTransferAudited, mayConfirm } from '@/service/transferStates'
import type { Order, StockDocument, Transfer, User, World } from '@/service/world'
import { defineOperations } from './define'
import { isOpenAt, isSeen } from './demands'
import { isSeen as isOrderSeen } from './orders'
import { stockWarnings } from './warnings'

export const homeOperations = defineOperations({
  indexsummmarymsl: ({ user, world }) =>
    ok({ waithandelmsl: toDoCount(world, user), waringmsl: stockWarnings(world, user).length }),

  waitexcutesummarc: ({ user, world }) => ok(waitingWork(world, user)),

  /** The group keeps its value in the name. */
  getprintway: ({ world }) => ok({ confs: world.settings.filter(({ gid }) => gid === '打印方式') }),
})

/** What waits for the user: what he may audit, and what he may carry out. */
function waitingWork(world: World, user: User) {
  // Without the right the count is 0, whatever was found.
  const count = (right: number, found: unknown[]) => (may(user, right) ? found.length : 0)

  const documents = (direction: StockDocument['direction'], status: StockDocument['status']) =>
    world.stockDocuments.filter((document) =>
      document.direction === direction && document.status === status && mayUseWarehouse(user, document.ckid)
      && sees(world, user, viewRights.stock[direction], document))

  const transfers = world.transfers.filter((transfer) => seesTransfer(world, user, transfer))
  // A transfer waits at two points: before sending, for someone who may confirm at the outgoing
  // warehouse, and in status 4 at the receiving one. This test decides which right and warehouse
  // apply.
  const awaitsUser = (transfer: Transfer) => awaitsSending(world, transfer)
    ? mayConfirm(user, 69, transfer.outckid)
    : transfer.actStatus === 4 && mayConfirm(user, 169, transfer.inckid)

  /** Their list also has those under way that are carried out and not closed yet. */
  const orders = (dirc: Order['dirc'], ...statuses: Order['status'][]) =>
    world.orders.filter((order) =>
      order.dirc === dirc && !order.isclose && statuses.includes(order.status) && isOrderSeen(world, user, order))
  // Status 0 waits for an audit; 2 and 3 wait to be carried out.
  const toAudit = (dirc: Order['dirc']) => count(orderKinds[dirc].rights.audit, orders(dirc, 0))
  const toExecute = (dirc: Order['dirc']) => count(orderKinds[dirc].rights.execute, orders(dirc, 2, 3))

  const wanted = (status: number) => demands(world).filter((demand) => isSeen(world, user, demand) && isOpenAt(world, demand, status))

  // Documents to confirm and transfers to carry out skip count: their filters already weigh the
  // user's access, and mayConfirm takes the right number itself.
  return {
    waitcheck: {
      rkmsl: count(34, documents(1, 0)), ckmsl: count(44, documents(2, 0)),
      transmmsl: count(64, transfers.filter(({ actStatus }) => isTransferAudited(world) && actStatus === 0)),
      cgmsl: toAudit(0), salemsl: toAudit(1), lymsl: toAudit(2), purrequiremsl: count(190, wanted(1)),
    },
    waitexecute: {
      waitconfirmrkmsl: documents(1, 3).length, waitconfirmckmsl: documents(2, 3).length,
      excutetransmmsl: transfers.filter(awaitsUser).length,
      cgmsl: toExecute(0), salemsl: toExecute(1), lymsl: toExecute(2), excutepurrequiremsl: count(70, wanted(2)),
    },
  }
}

/** Work of a kind that the company has switched off is nobody's. */
function toDoCount(world: World, user: User): number {
  const { waitcheck, waitexecute } = waitingWork(world, user)
  const profile = profileOf(user, world)
  // These settings switch a kind off, so 1 means off and a missing setting leaves the kind in use.
  const isInUse = (itemID: string) => setting(world, '全局设置', itemID) !== '1'
  // Transfers are added without a switch; their audit count is already 0 when transfers aren't
  // audited. Reminders come from outside waitingWork.
  const counters: [isOn: boolean, count: number][] = [
    [profile.isStartRkCheck, waitcheck.rkmsl],
    [profile.isStartCkCheck, waitcheck.ckmsl],
    [profile.isStartRkComfirm, waitexecute.waitconfirmrkmsl],
    [profile.isStartCkComfirm, waitexecute.waitconfirmckmsl],
    [true, waitcheck.transmmsl + waitexecute.excutetransmmsl],
    [isInUse('采购订单关'), waitcheck.cgmsl + waitexecute.cgmsl],
    [isInUse('销售订单关'), waitcheck.salemsl + waitexecute.salemsl],
    [isInUse('领用订单关'), waitcheck.lymsl + waitexecute.lymsl],
    [profile.isStartTranstion, openReminders(world, user)],
    [profile.isStartPurRequrie, waitcheck.purrequiremsl + waitexecute.excutepurrequiremsl],
  ]
  // Counters of 3, 5 and 2 with the second one off give 5.
  return counters.reduce((sum, [isOn, count]) => (isOn ? sum + count : sum), 0)
}
