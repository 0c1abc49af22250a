import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { scrollParent } from '@/kw/components/scrollParent'

/** Each time somebody scrolls to the end of the area in which the element stands. */
export function useScrollEnd(element: Readonly<Ref<HTMLElement | null>>, reached: () => void): void {
  let area: HTMLElement | null = null
  let wasAtEnd = false

  function follow(): void {
    const isAtEnd = area!.scrollTop + area!.clientHeight >= area!.scrollHeight - 4
    if (isAtEnd && !wasAtEnd) reached()
    wasAtEnd = isAtEnd
  }

  onMounted(() => {
    area = scrollParent(element.value)
    area?.addEventListener('scroll', follow, { passive: true })
  })
  onBeforeUnmount(() => area?.removeEventListener('scroll', follow))
}
