import { ref } from 'vue'
import { onShow } from '@/platform/navigation'

/**
 * Asks for a stored record each time its screen shows. Once something was stored above it, what stands there is outdated until the
 * record has come anew: `RecordContent` is grey then, and takes no taps.
 */
export function useRenewal(load: () => Promise<unknown>) {
  const isOutdated = ref(false)
  let latest: Promise<unknown> | undefined

  async function renew(): Promise<void> {
    const current = latest = load()
    await current
    if (current === latest) isOutdated.value = false
  }

  onShow((isChanged) => {
    isOutdated.value ||= isChanged
    void renew()
  })

  return { isOutdated, renew }
}
