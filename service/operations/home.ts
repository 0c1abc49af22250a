import { demands } from '@/service/demands'
import { mayUseWarehouse, setting } from '@/service/lookups'
import { openReminders } from '@/service/reminders'
import { ok } from '@/service/reply'
import { sees, seesTransfer, viewRights } from '@/service/viewRights'
import { profileOf } from '@/service/signIn'
import type { Order, StockDocument, Transfer, User, World } from '@/service/world'
import { defineOperations } from './define'
import { isOpenAt, isSeen } from './demands'
import { hasStatus } from './orders'
import { stockWarnings } from './warnings'

export const homeOperations = defineOperations({
  indexsummmarymsl: ({ user, world }) =>
    ok({ waithandelmsl: toDoCount(world, user), waringmsl: stockWarnings(world, user).length }),

  waitexcutesummarc: ({ user, world }) => ok(waitingWork(world, user)),

  /** The group keeps its value in the name. */
  getprintway: ({ world }) => ok({ confs: world.settings.filter(({ gid }) => gid === '打印方式') }),
})

/** What waits for an audit, and what waits to be carried out, of all that the user may see. */
function waitingWork(world: World, user: User) {
  const documents = (direction: StockDocument['direction'], status: StockDocument['status']) =>
    world.stockDocuments.filter((document) =>
      document.direction === direction && document.status === status && mayUseWarehouse(user, document.ckid)
      && sees(world, user, viewRights.stock[direction], document)).length

  const transfers = (...statuses: Transfer['actStatus'][]) =>
    world.transfers.filter((transfer) => statuses.includes(transfer.actStatus) && seesTransfer(world, user, transfer)).length

  /** As their list has them that opens from the number. */
  const orders = (dirc: Order['dirc'], status: string) =>
    world.orders.filter((order) =>
      order.dirc === dirc && hasStatus(order, status) && mayUseWarehouse(user, order.ckid)
      && sees(world, user, viewRights.orders[dirc], order)).length

  const wanted = (...statuses: number[]) =>
    demands(world).filter((demand) => isSeen(world, user, demand) && statuses.some((status) => isOpenAt(world, demand, status))).length

  return {
    waitcheck: {
      rkmsl: documents(1, 0), ckmsl: documents(2, 0), transmmsl: transfers(0),
      cgmsl: orders(0, '0'), salemsl: orders(1, '0'), lymsl: orders(2, '0'), purrequiremsl: wanted(1),
    },
    waitexecute: {
      waitconfirmrkmsl: documents(1, 3), waitconfirmckmsl: documents(2, 3), excutetransmmsl: transfers(3, 4),
      cgmsl: orders(0, '9'), salemsl: orders(1, '9'), lymsl: orders(2, '9'),
      excutepurrequiremsl: wanted(2),
    },
  }
}

/** Work of a kind that the company has switched off is nobody's. */
function toDoCount(world: World, user: User): number {
  const { waitcheck, waitexecute } = waitingWork(world, user)
  const profile = profileOf(user, world)
  const isInUse = (itemID: string) => setting(world, '全局设置', itemID) !== '1'
  const counters: [isOn: boolean, count: number][] = [
    [profile.isStartRkCheck, waitcheck.rkmsl],
    [profile.isStartCkCheck, waitcheck.ckmsl],
    [profile.isStartRkComfirm, waitexecute.waitconfirmrkmsl],
    [profile.isStartCkComfirm, waitexecute.waitconfirmckmsl],
    [true, waitcheck.transmmsl + waitexecute.excutetransmmsl],
    [isInUse('采购订单关'), waitcheck.cgmsl + waitexecute.cgmsl],
    [isInUse('销售订单关'), waitcheck.salemsl + waitexecute.salemsl],
    [isInUse('领用订单关'), waitcheck.lymsl + waitexecute.lymsl],
    [profile.isStartTranstion, openReminders(world)],
    [profile.isStartPurRequrie, waitcheck.purrequiremsl + waitexecute.excutepurrequiremsl],
  ]
  return counters.reduce((sum, [isOn, count]) => (isOn ? sum + count : sum), 0)
}
