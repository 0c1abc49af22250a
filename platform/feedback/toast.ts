import { shallowRef } from 'vue'

export const toast = shallowRef<{ text: string }>()

let latest = Promise.resolve()

/** Ends with the message that is there now, if there is one. */
export function messageEnd(): Promise<void> {
  return latest
}

/** A short message; a newer one replaces it. Ends when its time is over, so that a form can wait before it closes. */
export function showToast(text: string, ms = 1500): Promise<void> {
  const shown = { text }
  toast.value = shown
  latest = new Promise((resolve) => {
    setTimeout(() => {
      if (toast.value === shown) toast.value = undefined
      resolve()
    }, ms)
  })
  return latest
}
