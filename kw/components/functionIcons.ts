import {
  ArrowDownToLine, ArrowLeftRight, ArrowUpFromLine, ClipboardCheck, ClipboardPen, HandCoins, HandHelping, ShoppingCart,
} from '@lucide/vue'

/** One picture for each kind of work, wherever it is offered. */
export const functionIcons = {
  stockIn: ArrowDownToLine,
  stockOut: ArrowUpFromLine,
  stockCount: ClipboardCheck,
  transfer: ArrowLeftRight,
  purchase: ShoppingCart,
  sale: HandCoins,
  requisition: HandHelping,
  purchaseDemand: ClipboardPen,
}
