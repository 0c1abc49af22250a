export { announce, type Answers, onAnnounced, openPicker, useAnswer } from './answers'
export { keepDraftsOnce, storeDrafts, useDraft, useSaved } from './drafts'
export { noteChange } from './lastTap'
export { hasJustClosed, rememberTop } from './layers'
export {
  isOpenedAlone, onHide, onReturn, onShow, onUnload, rememberScreen, rememberStack, useBackKey, useClose, usePath, useQuery, useTitle,
  useUncovered,
} from './lifeCycle'
export {
  beginWork, closePage, forgetWork, goBack, hasWork, isOpenedFromOutside, openScreen, pageSession, type Path, type Paths, preloadScreen,
  queryOnTop, redirectTo, relaunch, type ScreenAddress, setAside, startNavigation, switchTab,
} from './pageStack'
export { parseAddress, parseTexts, Query, type QueryInput } from './query'
export type { Route } from './screen'
export { default as ScreenStack } from './ScreenStack.vue'
