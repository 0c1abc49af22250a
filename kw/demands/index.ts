export { default as ConvertedLines } from './conversion/ConvertedLines.vue'
export { docppratetype, hasGoods, readConverted } from './conversion/conversionLines'
export { noDemand, useConversion } from './conversion/useConversion'
export { rejectedDemands } from './list/demandList'
