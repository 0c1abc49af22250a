export { orderCard } from './list/orderCard'
export { openCopy } from './orderActions'
