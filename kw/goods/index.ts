export { completeGoods } from './form/completeGoods'
