export { dismissTopDialog, isDialogOpen, showActionSheet, showModal } from './dialogs'
export { hideLoading, showLoading } from './loading'
export { showOverlay } from './overlays'
export { showToast } from './toast'
