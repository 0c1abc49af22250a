export {
  dismissTopDialog, type ModalOptions, showActionSheet, showChoice, showModal, topDialog,
} from './dialogs'
export { loadingWhile, showWaiting, untilGivenUp } from './loading'
export { showOverlay } from './overlays'
export { messageEnd, showToast } from './toast'
