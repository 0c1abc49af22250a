/*
 * Issues one piece of each listed item to the person who keeps it, dated three days before the
 * world's present, and books it at once. The world's users, goods and ledger must be filled
 * beforehand; without an issue type marked isLyManagement nothing happens. A holder, item or stock
 * that cannot be found is passed over silently.
 */
import { parseTime } from '@/platform/dates'
import { bookStockDocument, documentNumber } from '@/service/booking'
import type { StockDocument, World } from '@/service/world'

/** Goods that people have been given to keep; one of them has two of the same kind. */
const holdings: [user: string, goods: string[]][] = [
  ['领用员', ['充电式冲击钻', '充电式冲击钻', '活动扳手']],
  ['管理员', ['角磨机', '螺丝刀套装 "家用"']],
  ['王仓管', ['羊角锤', '活动扳手']],
]

export function handOutAssets(world: World): void {
  const type = world.ioTypes.find(({ isLyManagement }) => isLyManagement)
  if (!type) return
  const date = new Date(world.now())
  date.setDate(date.getDate() - 3)
  date.setHours(9, 30, 0, 0)
  const lrsj = parseTime(date)!
  for (const [lyr, names] of holdings) {
    if (!world.users.some(({ name }) => name === lyr)) continue
    for (const name of names) {
      const item = world.goods.find(({ hpmc, stopped }) => hpmc === name && !stopped)
      // More than one must lie there, so a place never gives up its last piece, and the latest
      // arrival must come before the issue.
      const place = item && world.ledger.balances({ hpid: item.id }).find(({ msl, lastIn }) => msl > 1 && lastIn < lrsj)
      if (!place) continue
      const { hpid, ckid, kwid, batchcode, projectid } = place
      const dj = item.rkckj ?? 0
      // Its project says nothing of where a piece has gone since.
      const present = new Set(world.ledger.serialNos({ hpid, ckid }))
      const pieces = world.ledger.serialNos({ hpid, ckid, kwid, batchcode, projectid }).filter((serialNo) => present.has(serialNo))
      const document: StockDocument = {
        id: world.nextId(), direction: 2, mvdh: documentNumber(world, type.dhPrev, lrsj), mvdt: lrsj.slice(0, 10), status: 4, mType: 2,
        actType: type.name, ckid, depid: world.trees.dep[0]!.id, dwid: 0, dwName: '', lyr, jbr: lyr, tel: '', projectid, orderid: 0,
        bz: '', lrrid: world.users[0]!.id, lrsj, shyj: '', shr: '', shsj: '', custom: {},
        lines: [{
          id: world.nextId(), hpid, msl: 1, dj, zj: dj, taxrate: 0, taxdj: dj, taxzj: dj, kwid, batchcode, projectid, bz: '', custom: {},
          serialNos: pieces.slice(0, 1),
        }],
      }
      // They stand among those of their day.
      const next = world.stockDocuments.findIndex(({ mvdt }) => mvdt > document.mvdt)
      // With no later day findIndex gives -1 and the document goes to the end; the list must
      // already run by day.
      world.stockDocuments.splice(next < 0 ? world.stockDocuments.length : next, 0, document)
      // Booked inside the loop, so that the search for the second drill reads the ledger after the
      // first is booked.
      bookStockDocument(world, document)
    }
  }
}
