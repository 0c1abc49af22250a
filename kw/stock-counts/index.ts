export { default as StockCountList } from './StockCountList.vue'
