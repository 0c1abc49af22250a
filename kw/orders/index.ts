export { orderCard } from './list/orderCard'
export { openCopy } from './orderActions'
export { type OrderKind, orderKinds } from './orderKinds'
