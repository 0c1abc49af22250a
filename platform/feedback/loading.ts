import { shallowRef } from 'vue'

export const loading = shallowRef<{ title: string }>()

/** Covers the screens so that no tap reaches them. There is one mask: a second call only changes its title. */
export function showLoading(title = ''): void {
  loading.value = { title }
}

/** With a title, only the mask that shows it. */
export function hideLoading(title?: string): void {
  if (title === undefined || loading.value?.title === title) loading.value = undefined
}

/** Shows what is going on until it has ended, well or badly. */
export async function loadingWhile<T>(title: string, work: Promise<T>): Promise<T> {
  showLoading(title)
  try {
    return await work
  } finally {
    hideLoading(title)
  }
}
