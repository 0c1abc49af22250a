import { exact } from './ledger'
import { timestamp } from './lookups'
import type { Goods, World } from './world'

const DEFAULT_BATCH = '默认批次'

/**
 * Gives a batch to the stock that an item had before it was kept in batches, or that came with it: documents name the
 * batch of all that leaves or is counted.
 */
export function batchLooseStock(world: World, { id: hpid, isStartBatch }: Goods): void {
  const { ledger, batches } = world
  const loose = isStartBatch ? ledger.balances({ hpid, batchcode: '' }).filter(({ msl }) => msl !== 0) : []
  if (loose.length > 0 && !batches.some((batch) => batch.hpid === hpid && batch.batchCode === DEFAULT_BATCH)) {
    batches.push({ hpid, batchCode: DEFAULT_BATCH, productTime: '', expiredTime: '' })
  }
  for (const { ckid, kwid, projectid, msl } of loose) {
    const serialNos = ledger.serialNos({ hpid, ckid, kwid, projectid, batchcode: '' })
    const place = { hpid, ckid, kwid, projectid, serialNos, date: timestamp(world), kind: 'kw' as const, dactype: '启用批次' }
    ledger.book({ ...place, msl: -msl }, { ...place, batchcode: DEFAULT_BATCH, msl })
  }
}

/**
 * While a company worked without storage locations, its documents took from none what lay on them: that is off its shelf
 * by now.
 */
export function settleShelves(world: World): void {
  const { ledger } = world
  for (const { hpid, ckid, batchcode, projectid, msl } of ledger.balances({ kwid: 0 })) {
    if (msl >= 0) continue
    let missing = -msl
    const goods = { hpid, ckid, batchcode, projectid }
    const present = ledger.serialNos({ hpid, ckid })
    for (const { kwid, msl: stock } of ledger.balances(goods)) {
      if (!kwid || stock <= 0) continue
      const pieces = ledger.serialNos({ ...goods, kwid })
      const gone = pieces.filter((serialNo) => !present.includes(serialNo))
      const taken = pieces.length > 0 ? gone.length : Math.min(stock, missing)
      const movement = { ...goods, date: timestamp(world), kind: 'kw', dactype: '启用库位' } as const
      ledger.book({ ...movement, kwid, serialNos: gone, msl: -taken }, { ...movement, msl: taken })
      missing = exact(missing - taken)
    }
  }
}
