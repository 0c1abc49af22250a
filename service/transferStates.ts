import { bookTransfer } from './booking'
import { exact } from './ledger'
import { may, mayUseWarehouse, setting, timestamp } from './lookups'
import type { Transfer, User, World } from './world'

export function isTransferAudited(world: World): boolean {
  return setting(world, '全局参数', '调拨单审核') === '1'
}

/** Nobody confirms that the goods have left and arrived. */
export function isTransferDirect(world: World): boolean {
  return setting(world, '全局参数', '调拨单直接出入库') === '1'
}

/** One entered before the company gave up its audits waits for nobody's verdict any more. */
export function awaitsSending(world: World, { actStatus }: Transfer): boolean {
  return actStatus === 3 || (actStatus === 0 && !isTransferAudited(world) && !isTransferDirect(world))
}

export function mayConfirm(user: User, right: 69 | 169, ckid: number): boolean {
  return may(user, right) && mayUseWarehouse(user, ckid)
}

export function recordStep(world: World, user: User, { process }: Transfer, name: string, remark = ''): void {
  process.push({ name, user: user.name, time: timestamp(world), remark })
}

export function send(world: World, transfer: Transfer): void {
  bookTransfer(world, transfer, 'out')
  transfer.actStatus = 4
}

export function receive(world: World, transfer: Transfer): void {
  bookTransfer(world, transfer, 'in')
  transfer.actStatus = 1
}

/** After its entry, or its audit. */
export function release(world: World, transfer: Transfer): void {
  transfer.actStatus = 3
  if (!isTransferDirect(world)) return
  takeFromShelves(world, transfer)
  send(world, transfer)
  receive(world, transfer)
}

/** Nobody is asked where the goods of a direct transfer lie: what lies on no location goes first. */
function takeFromShelves(world: World, { outckid: ckid, lines }: Transfer): void {
  const left = new Map<string, number>()
  for (const line of lines) {
    const { hpid, batchcode } = line
    let missing = line.msl
    const places = world.ledger.stockBy('kwid', { hpid, ckid, ...batchcode && { batchcode } })
    for (const [kwid, stock] of [...places].sort(([one], [other]) => one - other)) {
      const place = `${hpid} ${kwid}`
      const msl = Math.min(left.get(place) ?? stock, missing)
      if (msl <= 0) continue
      left.set(place, exact((left.get(place) ?? stock) - msl))
      missing = exact(missing - msl)
      line.from.push({ kwid, msl })
    }
    if (missing) line.from.push({ kwid: 0, msl: missing })
  }
}

/** As it was entered: whatever it has moved lies where it was. */
export function takeBack(world: World, transfer: Transfer): void {
  world.ledger.unbook('db', transfer.id)
  for (const line of transfer.lines) Object.assign(line, { from: [], to: [], sent: undefined })
  transfer.actStatus = isTransferAudited(world) ? 0 : 3
}
