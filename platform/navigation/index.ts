export { announce, answerAndClose, type Answers, onAnnounced, openPicker } from './answers'
export { onHide, onShow, onUnload, useBackKey, useClose, useQuery, useTitle } from './lifeCycle'
export {
  goBack, openScreen, preloadScreen, redirectTo, relaunch, type Route, startNavigation, switchTab,
} from './pageStack'
export { parseAddress, parseTexts, Query, type QueryInput } from './query'
export { default as ScreenStack } from './ScreenStack.vue'
