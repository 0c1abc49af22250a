import { orderinit } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { announce } from '@/platform/navigation'
import type { ChangedOrder } from './changedOrder'

declare module '@/platform/navigation' {
  interface Answers {
    /** An order was changed, and may have another number now. */
    orderNumber: [order: { id: Id, number: string }]
  }
}

/** The detail from which an order is changed knows it by its number only. The server chooses one where none was entered. */
export async function tellNumber({ id, header }: Pick<ChangedOrder, 'id' | 'header'>): Promise<void> {
  const number = header.number.trim() || await numberOf(id)
  if (number) announce('orderNumber', { id, number })
}

/** The order is saved, whatever becomes of this question. */
async function numberOf(orderid: Id): Promise<string | undefined> {
  const [reply] = await Promise.allSettled([orderinit({ orderid })])
  return reply.status === 'fulfilled' ? reply.value.data.resData.rows.orderIndex : undefined
}
