export { default as AccountCard } from './AccountCard.vue'
export { askToLeave } from './askToLeave'
export type { HomeEntry } from './homeEntries'
export { isOffered } from './homeGrid'
