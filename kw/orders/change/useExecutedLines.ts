import { isSameId } from '@/kw/api/isSameId'
import { orderinit } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { askForOrderLines } from '@/kw/documents/storedDocuments'
import type { DocumentLine } from '@/kw/goods-lines'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { onShow } from '@/platform/navigation'
import type { ChangedOrder } from './changedOrder'

/** Under which the server knows a line; one that was made from a demand has the id of what was wanted. */
const idOf = ({ hpd_id, requiredetailid }: DocumentLine) => hpd_id || requiredetailid

/** What has come or gone was ordered, too: the server refuses a change without it, so it stays in the order. */
export function useExecutedLines(order: ChangedOrder) {
  let beforeChoice: DocumentLine[] = []
  onShow(() => {
    void keepExecuted(beforeChoice)
    beforeChoice = []
  })

  /** To be called before goods are chosen on another screen, which may take some out. */
  function expectChoice(): void {
    beforeChoice = order.lines
  }

  function change(lines: DocumentLine[]): void {
    const former = order.lines
    order.lines = lines
    void keepExecuted(former)
  }

  async function keepExecuted(former: DocumentLine[]): Promise<void> {
    const ids = new Set(order.lines.map(idOf))
    const lost = former.filter((line) => idOf(line) && !ids.has(idOf(line)))
    if (lost.length === 0) return
    const quantityOf = await findExecuted(order.id)
    for (const line of lost.filter(quantityOf)) {
      const again = order.lines.find((other) => !idOf(other) && other.hpid === line.hpid)
      if (again) {
        const { hpd_id, record } = line
        order.lines = order.lines.map((other) => other === again ? { ...again, hpd_id, record } : other)
      } else {
        const place = former.indexOf(line)
        order.lines = [...order.lines.slice(0, place), line, ...order.lines.slice(place)]
        await tell(`${line.hpmc}${t('：')}${t('已执行数')} ${quantityOf(line)}${t('，')}${t('不能删除')}`)
      }
    }
  }

  return { expectChoice, change }
}

/** Only an order's detail says how much of its lines has come or gone. They stand there in the same order, but without their ids. */
async function findExecuted(orderid: Id): Promise<(line: DocumentLine) => number> {
  const { orderIndex, orderdetails } = (await orderinit({ orderid })).data.resData.rows
  const { rows } = (await askForOrderLines(orderIndex)).data.resData
  const lines = orderdetails.map((row, place) => ({ id: row.id as Id, hpid: row.hpid as Id, told: rows[place] }))
  return ({ hpd_id, hpid, substitute }) => {
    const meant = lines.filter((line) => hpd_id ? isSameId(line.id, hpd_id) : isSameId(line.hpid, substitute?.hpid ?? hpid))
    const quantities = meant.map(({ hpid: item, told }) => told && isSameId(told.hpid, item) ? Number(told.zxsl) : 0)
    return quantities.length > 0 ? Math.min(...quantities) : 0
  }
}
