export { type ImageItem, isFile, storedPictures } from './imageItem'
export { default as PictureGrid } from './PictureGrid.vue'
export { addPictures, savePictures } from './savePictures'
export { uploadPictures } from './uploadPictures'
