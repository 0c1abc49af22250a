export {
  dismissTopDialog, type ModalOptions, showActionSheet, showChoice, showModal, topDialog,
} from './dialogs'
export { hideLoading, loadingWhile, showLoading } from './loading'
export { showOverlay } from './overlays'
export { showToast } from './toast'
