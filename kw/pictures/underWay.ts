/** Saves of pictures go on when their form has closed, and other screens show what they store. */
const underWay = new Set<Promise<unknown>>()

export function keepUnderWay<T>(work: Promise<T>): Promise<T> {
  const end = work.catch(() => undefined).finally(() => underWay.delete(end))
  underWay.add(end)
  return work
}

export function arePicturesUnderWay(): boolean {
  return underWay.size > 0
}

/** Ends when everything that was under way is stored, or has failed. */
export async function picturesStored(): Promise<void> {
  await Promise.all(underWay)
}

/** For work that needs the pictures of earlier saves. */
export function inTurn<T>(work: () => Promise<T>): Promise<T> {
  return keepUnderWay(picturesStored().then(work))
}
