/** The shortest way over the screen, in pixels, that counts as a swipe. */
const SHORTEST = 60

/** Listeners that tell a sideways swipe from a scroll; `turn` gets 1 for the next page, -1 for the one before. */
export function useSwipe(turn: (step: 1 | -1) => void) {
  let start: Touch | undefined

  function onTouchstartPassive({ touches }: TouchEvent): void {
    start = touches.length === 1 ? touches[0] : undefined
  }

  function onTouchend({ changedTouches: [end] }: TouchEvent): void {
    if (!start || !end) return
    const way = end.clientX - start.clientX
    const isSideways = Math.abs(way) > SHORTEST && Math.abs(way) > 2 * Math.abs(end.clientY - start.clientY)
    if (isSideways) turn(way < 0 ? 1 : -1)
  }

  return { onTouchstartPassive, onTouchend }
}
