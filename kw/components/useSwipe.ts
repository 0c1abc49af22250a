/** The shortest way over the screen, in pixels, that counts as a swipe. */
const SHORTEST = 60

/** Listeners that tell a sideways swipe from a scroll; `turn` gets 1 for the next page, -1 for the one before. */
export function useSwipe(turn: (step: 1 | -1) => void) {
  let start: Touch | undefined

  function onTouchstartPassive({ touches, target, currentTarget }: TouchEvent): void {
    start = touches.length === 1 && !isTaken(target, currentTarget) ? touches[0] : undefined
  }

  function onTouchend({ changedTouches: [end] }: TouchEvent): void {
    if (!start || !end) return
    const way = end.clientX - start.clientX
    const isSideways = Math.abs(way) > SHORTEST && Math.abs(way) > 2 * Math.abs(end.clientY - start.clientY)
    if (isSideways) turn(way < 0 ? 1 : -1)
  }

  return { onTouchstartPassive, onTouchend }
}

/** What scrolls sideways itself has the swipe, and so has a drawer or a question that lies over the pages. */
function isTaken(from: EventTarget | null, pages: EventTarget | null): boolean {
  for (let element = from as Element | null; element && element !== pages; element = element.parentElement) {
    const { overflowX, position } = getComputedStyle(element)
    if (position === 'fixed' || (/auto|scroll/.test(overflowX) && element.scrollWidth > element.clientWidth)) return true
  }
  return false
}
