export { announce, answerAndClose, type Answers, isAwaited, onAnnounced, openPicker } from './answers'
export { onHide, onReachBottom, onShow, onUnload, useBackKey, useClose, useQuery, useTitle } from './lifeCycle'
export {
  goBack, openScreen, openScreens, preloadScreen, redirectTo, relaunch, type Route, setTitle, startNavigation, switchTab,
} from './pageStack'
export { parseAddress, parseTexts, Query, type QueryInput } from './query'
export { default as ScreenStack } from './ScreenStack.vue'
