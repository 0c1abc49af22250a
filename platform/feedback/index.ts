export {
  dismissTopDialog, isDialogOpen, type ModalOptions, showActionSheet, showChoice, showModal,
} from './dialogs'
export { hideLoading, loadingWhile, showLoading } from './loading'
export { showOverlay } from './overlays'
export { showToast } from './toast'
