export { orderCard, type Payment, paymentOf } from './list/orderCard'
export { emptyFilter, orderQuery } from './list/orderQuery'
export { openCopy, orderActions, resubmitOrder } from './orderActions'
export { type OrderKind, orderKinds } from './orderKinds'
