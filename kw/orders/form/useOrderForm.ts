import { useDocumentGoods } from '@/kw/goods-lines'
import { useDraft } from '@/platform/navigation'
import type { OrderKind } from '../orderKinds'
import type { NewOrder } from './newOrder'
import { useOrderHeader } from './useOrderHeader'

interface Opening {
  /** The order is stored already. */
  isChange?: boolean
  /** Its goods come from a demand. */
  isFromDemand?: boolean
  /** Opened by somebody who may only ask for goods. */
  isRequisitioner?: boolean
  /** Fills the order, unless there is a draft. */
  load?: () => Promise<void>
}

/** What is entered of an order, a new one or a stored one. */
export function useOrderForm(kind: OrderKind, order: NewOrder, { isChange, isFromDemand, isRequisitioner, load }: Opening) {
  const isKept = useDraft('order', order)
  return {
    form: useOrderHeader(kind, order, { isChange, isFromDemand, loadRecord: isKept ? undefined : load }),
    goods: useDocumentGoods(order, () => {
      const { warehouse, project } = order.header
      return {
        pageType: kind, ckid: warehouse.id, ckName: warehouse.name, projectid: project.id, isLy: isRequisitioner,
        tag: isChange ? 'orderModify' : undefined,
      }
    }),
  }
}
