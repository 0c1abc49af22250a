/*
 * Reads a production day out of a batch number and registers new batches of an item; both rely on
 * isDay to reject impossible dates.
 */
import { byId } from '@/service/lookups'
import { insist, ok, refuse } from '@/service/reply'
import { defineOperations } from './define'

export const goodsLineOperations = defineOperations({
  /** A batch number that starts with a day was produced on that day. */
  analysisbatchno({ query }) {
    const [, year, month, day] = /^(\d{4})(\d{2})(\d{2})/.exec(query.text('batchNo')) ?? []
    // Without a match the parts are undefined, and the text made from them fails isDay.
    const productTime = `${year}-${month}-${day}`
    if (!isDay(productTime)) return refuse('批次号中没有生产日期，请手动选择', '-100')
    return ok({ productTime: `${productTime} 00:00:00` })
  },

  addbatchno({ query, world }) {
    const goods = byId(world.goods, query.number('hpid'))
    const batchCode = query.text('batchCode').trim()
    const productTime = query.text('producTime').slice(0, 10)
    insist(goods, '货品不存在')
    insist(batchCode && isDay(productTime), '批次号或生产日期不正确')

    const known = world.batches.find((batch) => batch.hpid === goods.id && batch.batchCode === batchCode)
    if (!known) {
      // With yxq at 30, a production day of 2024-03-01 gives 2024-03-31.
      const expiredTime = goods.yxq ? daysAfter(productTime, goods.yxq) : ''
      world.batches.push({ hpid: goods.id, batchCode, productTime, expiredTime })
      return ok({ batchCode })
    }
    const isSame = known.productTime.slice(0, 10) === productTime
    const ckid = query.number('ckid')
    const stock = world.ledger.stockOf({ hpid: goods.id, batchcode: batchCode, ...ckid ? { ckid } : {} })
    return refuse('此批次号已存在', isSame ? '5' : '6', { ...known, stock })
  },
})

/** A day of the calendar, written as 2024-03-01. */
function isDay(text: string): boolean {
  // A day such as 2024-02-30 fits the pattern but does not come back unchanged from the calendar.
  return /^\d{4}-\d{2}-\d{2}$/.test(text) && daysAfter(text, 0) === text
}

function daysAfter(day: string, days: number): string {
  // Parsing a bare day and toISOString both use UTC, so the local time zone can't shift the
  // result.
  const time = Date.parse(day) + days * 86_400_000
  return Number.isNaN(time) ? '' : new Date(time).toISOString().slice(0, 10)
}
