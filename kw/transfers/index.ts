export { transferList } from './transferList'
export { default as TransferList } from './TransferList.vue'
