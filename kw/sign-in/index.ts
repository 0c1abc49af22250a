export { default as AccountSetRows } from './AccountSetRows.vue'
export { type AccountSet, switchAccountSet } from './accountSets'
