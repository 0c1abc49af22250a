import { watch } from 'vue'

/**
 * What the field of a figure listens to, so that the next digit takes the place of what stands there: all of it is selected when
 * somebody comes, and again when another `value` comes before he has typed.
 */
export function useSelection(value: () => unknown) {
  /** It has the focus, and nobody has typed. */
  let untouched: HTMLInputElement | undefined
  let isTapped = false

  // Keys that may yet turn out to be a scanner's stand there until that is clear.
  watch(value, (now) => { if (untouched?.value === String(now ?? '')) untouched.select() }, { flush: 'post' })

  function leave(): void {
    untouched = undefined
  }

  return {
    focus({ target }: FocusEvent): void {
      untouched = target as HTMLInputElement
      isTapped = false
      untouched.select()
    },
    /** Where the field had the focus already, phones may show their keys only after a tap, which must not put "7" into "100". */
    mouseup(event: MouseEvent): void {
      if (untouched && !isTapped) event.preventDefault()
      isTapped = true
    },
    enter: leave,
    blur: leave,
  }
}
