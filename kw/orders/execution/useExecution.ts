import { reactive, toRef, watch } from 'vue'
import type { OpenOrder } from '@/kw/api/orderDocApi'
import { refreshCompanySettings } from '@/kw/company/company'
import { type DocumentLine, followGoods, followProject, moveToWarehouse, renewStock, underProject } from '@/kw/goods-lines'
import { onAnnounced, type Query, useDraft } from '@/platform/navigation'
import { fetchOrder, namedIn, newExecution, orderLine, projectOf, takeHeader } from './execution'
import { withOpenOrder } from './executedLines'
import { executionKinds, type ExecutionKind } from './executionKinds'

declare module '@/platform/navigation' {
  interface Answers {
    /** What is carried out of an order, after each change. */
    waitExecuteGoodsList: [lines: DocumentLine[]]
  }
}

/** An order that is being carried out, and what the chosen warehouse holds of its goods. */
export function useExecution(kind: ExecutionKind, query: Query) {
  const { direction } = executionKinds[kind]
  const execution = reactive(newExecution(query))
  const isKept = useDraft('execution', execution)
  const orderId = query.number('orderId') ?? 0
  const warehouse = () => execution.header.warehouse.id
  // Goods may need batches or serial numbers by now.
  void refreshCompanySettings()

  async function load(): Promise<void> {
    const order = await fetchOrder(orderId, { isReturn: kind === 'return', ckid: '' })
    takeHeader(execution.header, order)
    execution.named = namedIn(execution.header)
    execution.orderLines = order.moveds.map(orderLine)
  }

  /** What the order still waits for, and what it asks: colleagues may change it, or carry it out, too. */
  async function renewOrder(ckid = warehouse()): Promise<OpenOrder> {
    const order = await fetchOrder(orderId, { isReturn: kind === 'return', ckid })
    if (ckid !== warehouse()) return order
    const orderLines = underProject(order.moveds.map(orderLine), execution.header.project, projectOf(order))
    Object.assign(execution, { orderLines, lines: withOpenOrder(execution.lines, orderLines) })
    return order
  }

  /** The same with what the warehouse holds of it. */
  async function renew(): Promise<void> {
    const ckid = warehouse()
    await renewOrder(ckid)
    if (ckid === warehouse()) await renewStock(toRef(execution, 'orderLines'), ckid, direction, warehouse)
  }

  /** The refusal has told that the order has changed: nobody has to look for the goods that it no longer has. */
  async function renewAll(): Promise<void> {
    await Promise.all([renew(), renewStock(toRef(execution, 'lines'), warehouse(), direction, warehouse)])
    execution.lines = execution.lines.filter(({ currentIndex }) => currentIndex !== undefined)
  }

  watch(warehouse, (ckid) => {
    // They tell the stock of the former one.
    execution.orderLines = []
    void renew()
    void moveToWarehouse(toRef(execution, 'lines'), ckid, direction, warehouse)
  }, { flush: 'sync' })

  const project = () => execution.header.project
  followProject(toRef(execution, 'orderLines'), project)
  followProject(toRef(execution, 'lines'), project)

  followGoods(toRef(execution, 'orderLines'), direction)
  followGoods(toRef(execution, 'lines'), direction)

  const take = (lines: DocumentLine[]) => { execution.lines = lines }
  onAnnounced('waitExecuteGoodsList', take)
  onAnnounced('hpCar', take)

  return {
    execution,
    loadRecord: isKept ? undefined : load,
    renewOrder,
    renew,
    renewAll,
  }
}
