import { ref, watch } from 'vue'

/** Saves of pictures go on behind the screens, one after the other, and screens show what they store. */
let last: Promise<unknown> = Promise.resolve()
let count = 0
const ended = ref(0)

export function takeTurn<T>(work: () => Promise<T>): Promise<T> {
  count += 1
  const end = last.then(work).finally(() => {
    count -= 1
    ended.value += 1
  })
  last = end.catch(() => undefined)
  return end
}

export function arePicturesUnderWay(): boolean {
  return count > 0
}

/** For work that needs the pictures of earlier saves. */
export async function inTurn<T>(work: () => Promise<T>): Promise<T> {
  while (arePicturesUnderWay()) await last
  return work()
}

/** For what shows records with their pictures: those that were on their way when it was read are there now. */
export function onPicturesStored(reload: () => void): void {
  watch(ended, () => reload())
}
