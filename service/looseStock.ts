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
