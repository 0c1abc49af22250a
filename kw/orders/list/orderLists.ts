import type { OrderKind } from '../orderKinds'

interface OrderListFacts {
  title: string
  /** Asks the server for the user's own orders only. */
  ownOnly: number
  searchHint: string
  /** Status chip of the orders under way; requisitions have one more, for goods that are to come back. */
  underWay: string
  toReturn?: string
  /** How far an order may have been carried out and paid, by the server's numbers. */
  execution: readonly string[]
  payments: readonly string[]
  /** Statuses that leave nothing to ask about the execution. */
  withoutExecution: readonly string[]
}

const notBegun = ['0', '1', '8', '10'] as const
const execution = ['待执行', '部分执行', '等额执行', '超额执行'] as const

/** What differs between the lists, beside what `orderKinds.ts` knows of all screens of orders. */
export const orderLists: Record<OrderKind, OrderListFacts> = {
  cg: {
    title: '采购单列表', ownOnly: 1, searchHint: '输入单号、单位名称、申请人', underWay: '执行中',
    execution, payments: ['未付款', '部分付款', '全部付款'], withoutExecution: notBegun,
  },
  xs: {
    title: '销售单列表', ownOnly: 3, searchHint: '输入单号/单位名称/申请人', underWay: '执行中',
    execution, payments: ['未收款', '部分收款', '全部收款'], withoutExecution: notBegun,
  },
  ly: {
    title: '领用单列表', ownOnly: 1, searchHint: '输入单号/申请人', underWay: '领用中', toReturn: '待还回',
    execution: ['待领用', '部分领用', '全部领用'], payments: [], withoutExecution: [...notBegun, '9', '6'],
  },
}
