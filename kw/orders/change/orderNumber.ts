import { orderinit } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { announce } from '@/platform/navigation'

declare module '@/platform/navigation' {
  interface Answers {
    /** An order was changed, and may have another number now. */
    orderNumber: [order: { id: Id, number: string }]
  }
}

/**
 * The detail from which an order is changed knows it by its number only. The server chooses one where none was entered, and without
 * an answer only it knows which one the order has.
 */
export async function tellNumber(id: Id, entered = ''): Promise<void> {
  const number = entered.trim() || await numberOf(id)
  if (number) announce('orderNumber', { id, number })
}

/** The user has heard what became of the order, whatever becomes of this question. */
async function numberOf(orderid: Id): Promise<string | undefined> {
  const [reply] = await Promise.allSettled([orderinit({ orderid })])
  return reply.status === 'fulfilled' ? reply.value.data.resData.rows.orderIndex : undefined
}
