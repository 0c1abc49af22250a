export { announce, type Answers, onAnnounced, openPicker, useAnswer } from './answers'
export { noteChange } from './lastTap'
export {
  isOpenedAlone, keepDraftsOnce, onHide, onReturn, onShow, onUnload, rememberScreen, rememberStack, storeDrafts, useBackKey, useClose,
  useDraft, usePath, useQuery, useSaved, useTitle, useUncovered,
} from './lifeCycle'
export {
  beginWork, closePage, forgetWork, goBack, hasJustClosed, hasWork, isOpenedFromOutside, openScreen, pageSession, type Path, type Paths,
  preloadScreen, queryOnTop, redirectTo, relaunch, rememberTop, type ScreenAddress, setAside, startNavigation, switchTab,
} from './pageStack'
export { parseAddress, parseTexts, Query, type QueryInput } from './query'
export type { Route } from './screen'
export { default as ScreenStack } from './ScreenStack.vue'
