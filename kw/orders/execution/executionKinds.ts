import { executeIntoCk, executeIntoRk } from '@/kw/api/generalApi'
import type { Direction } from '@/kw/stock-documents'

/** What an order becomes: each kind of order makes stock documents of one direction, a requisition of both. */
export type ExecutionKind = 'purchase' | 'sale' | 'drawing' | 'return'

interface ExecutionRules {
  order: 'cg' | 'xs' | 'ly'
  title: '执行订单' | '还回入库'
  direction: Direction
  save: typeof executeIntoRk
  partner: { kind: 'supplier' | 'customer', caption: '供应商' | '客户' }
  /** Who brings or takes the goods. */
  person: '交货人' | '收货人'
  /** Where the company uses storage locations, one line may take its goods from several or to several. */
  canSpread: boolean
}

const supplier = { kind: 'supplier', caption: '供应商' } as const
const customer = { kind: 'customer', caption: '客户' } as const

export const executionKinds: Record<ExecutionKind, ExecutionRules> = {
  purchase: {
    order: 'cg', title: '执行订单', direction: 'rk', save: executeIntoRk, partner: supplier, person: '交货人', canSpread: true,
  },
  sale: {
    order: 'xs', title: '执行订单', direction: 'ck', save: executeIntoCk, partner: customer, person: '收货人', canSpread: true,
  },
  drawing: {
    order: 'ly', title: '执行订单', direction: 'ck', save: executeIntoCk, partner: customer, person: '收货人', canSpread: true,
  },
  return: {
    order: 'ly', title: '还回入库', direction: 'rk', save: executeIntoRk, partner: customer, person: '收货人', canSpread: false,
  },
}

/** As addresses name it: by the kind of order, and whether its goods come back. Only the plain word counts there. */
export function executionKindOf(type: string, isreturn: string): ExecutionKind {
  if (type.trim() === 'xs') return 'sale'
  if (type.trim() === 'ly') return isreturn === 'true' ? 'return' : 'drawing'
  return 'purchase'
}
