export { choosePictures } from './choosePictures'
export {
  type ChosenPicture, fetchPicture, filesNamedIn, pictureFile, releasePicture, type StoredFile, storeWithFiles, unusedName, withFiles,
} from './pictureFiles'
export { previewPictures } from './previewPictures'
export { copyPicture, drawWatermark, pictureSize, readPicture, shrinkPicture } from './redrawPicture'
