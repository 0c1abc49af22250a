import { tell } from '@/kw/locale/dialogs'
import { RequestEnded } from './requestEnded'

/** Why parts that are fetched with their first use, such as the scanner, have not arrived. */
const losses = new WeakSet<Error>()

export function watchFaults(): void {
  window.addEventListener('vite:preloadError', ({ payload }) => losses.add(payload))
  window.addEventListener('unhandledrejection', (event) => {
    event.preventDefault()
    reportFault(event.reason)
  })
}

/** Gets what nobody else has taken care of. */
export function reportFault(error: unknown): void {
  if (error instanceof RequestEnded) return
  console.error(error)
  if (losses.has(error as Error)) void tell('请求失败，请检查网络或联系管理员')
}
