import { createStore, type UseStore } from 'idb-keyval'

/** A busy phone takes its time; some releases of Safari never open a database. */
const PATIENCE = 4000

/**
 * Keeps on the device what texts cannot hold, such as photos. It helps where it can: what fails, or isn't there in time, ends
 * without a result. All is done in the order in which it was asked for.
 */
export function openDatabase(name: string): <T>(step: (store: UseStore) => Promise<T>, patience?: number) => Promise<T | undefined> {
  const store = createStore(name, name)
  return async (step, patience = PATIENCE) => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const silence = new Promise<undefined>((resolve) => { timer = setTimeout(() => resolve(undefined), patience) })
    try {
      return await Promise.race([step(store), silence])
    } catch {
      return undefined
    } finally {
      clearTimeout(timer)
    }
  }
}
