export { type AccountSet, isReady, switchAccountSet } from './accountSets'
