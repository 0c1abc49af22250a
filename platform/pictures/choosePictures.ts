import { type ChosenPicture, keepChosenFile } from './pictureFiles'

/**
 * Opens the phone's own picture chooser; nothing chosen gives an empty list. A browser offers one picture or any
 * number of them: whoever has room for fewer than it gets says so.
 */
export function choosePictures(
  { max, source, takenNames }: { max: number, source?: 'camera' | 'album', takenNames?: string[] },
): Promise<ChosenPicture[]> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = 'image/*'
  input.multiple = max > 1 && source !== 'camera'
  if (source === 'camera') input.setAttribute('capture', 'environment')
  input.hidden = true
  // Some browsers forget a chooser that is not part of the page.
  document.body.append(input)
  return new Promise((resolve) => {
    const finish = () => {
      input.remove()
      resolve([...input.files ?? []].map((file) => keepChosenFile(file, takenNames)))
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    input.click()
  })
}
