export { choosePictures } from './choosePictures'
export { type ChosenPicture, fetchPicture, pictureFile, releasePicture } from './pictureFiles'
export { previewPictures } from './previewPictures'
export { copyPicture, drawWatermark, pictureSize, readPicture, shrinkPicture } from './redrawPicture'
