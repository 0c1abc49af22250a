export { default as AccountSetRows } from './AccountSetRows.vue'
export { type AccountSet, enterFullClient, switchAccountSet } from './accountSets'
