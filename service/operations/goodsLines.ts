import { ok, refuse } from '../reply'
import { defineOperations } from './define'

export const goodsLineOperations = defineOperations({
  /** A batch number that starts with a day was produced on that day. */
  analysisbatchno({ query }) {
    const [, year, month, day] = /^(\d{4})(\d{2})(\d{2})/.exec(query.text('batchNo')) ?? []
    const date = new Date(Date.UTC(Number(year), Number(month) - 1, Number(day)))
    const isDay = !Number.isNaN(date.getTime()) && date.getUTCMonth() === Number(month) - 1
    if (!isDay) return refuse('批次号中没有生产日期，请手动选择', '-100')
    return ok({ productTime: `${year}-${month}-${day} 00:00:00` })
  },

  addbatchno({ query, world }) {
    const [hpid, batchCode] = [query.number('hpid'), query.text('batchCode').trim()]
    const productTime = query.text('producTime').slice(0, 10)
    const known = world.batches.find((batch) => batch.hpid === hpid && batch.batchCode === batchCode)
    if (!known) {
      world.batches.push({ hpid, batchCode, productTime, expiredTime: '' })
      return ok({ batchCode })
    }
    const isSame = known.productTime.slice(0, 10) === productTime
    const stock = world.ledger.stockOf({ hpid, batchcode: batchCode })
    return refuse('此批次号已存在', isSame ? '5' : '6', { ...known, stock })
  },
})
