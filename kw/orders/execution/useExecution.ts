import { reactive, toRef, watch } from 'vue'
import { type DocumentLine, followProject, moveToWarehouse, underProject } from '@/kw/goods-lines'
import { onAnnounced, type Query, useDraft } from '@/platform/navigation'
import { fetchOrder, newExecution, orderLine, projectOf, takeHeader } from './execution'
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
  const orderId = query.number('orderId')
  const warehouse = () => execution.header.warehouse.id

  /** The goods of the order, as soon as they are there for the chosen warehouse. */
  let goods: Promise<unknown> | undefined

  async function load(): Promise<void> {
    const order = await fetchOrder(orderId!, { isReturn: kind === 'return', ckid: '' })
    takeHeader(execution.header, order)
    execution.orderLines = order.moveds.map(orderLine)
    goods = keepTrying(showStock())
  }

  async function reload(): Promise<void> {
    const ckid = warehouse()
    if (ckid) {
      const order = await fetchOrder(orderId!, { isReturn: kind === 'return', ckid })
      if (ckid !== warehouse()) return
      execution.orderLines = underProject(order.moveds.map(orderLine), execution.header.project, projectOf(order))
    }
    await showStock()
  }

  async function showStock(): Promise<void> {
    await moveToWarehouse(toRef(execution, 'orderLines'), warehouse(), direction, warehouse)
  }

  /** What has failed is asked for again when somebody needs it. */
  function keepTrying(work: Promise<void>): Promise<void> {
    return work.catch((error) => {
      goods = undefined
      throw error
    })
  }

  watch(warehouse, (ckid) => {
    if (orderId) goods = keepTrying(reload())
    void moveToWarehouse(toRef(execution, 'lines'), ckid, direction, warehouse)
  }, { flush: 'sync' })

  const project = () => execution.header.project
  followProject(toRef(execution, 'orderLines'), project)
  followProject(toRef(execution, 'lines'), project)

  const take = (lines: DocumentLine[]) => { execution.lines = lines }
  onAnnounced('waitExecuteGoodsList', take)
  onAnnounced('hpCar', take)

  return {
    execution,
    loadRecord: orderId && !isKept ? load : undefined,
    goodsReady: async () => { if (orderId) await (goods ??= keepTrying(reload())) },
  }
}
