import { scrollParent } from './scrollParent'

/** How far beyond the visible part something counts as near. */
const MARGIN = 900
const USUAL_ROW_HEIGHT = 72

/** Tells the parts of one list when they come near the visible part of what scrolls them. */
export class Sight {
  /** The latest measured height of a row, by which parts that were never shown guess theirs. */
  rowHeight = USUAL_ROW_HEIGHT
  private observer?: IntersectionObserver
  private readonly watchers = new Map<Element, (isNear: boolean) => void>()

  watch(element: Element, tell: (isNear: boolean) => void): void {
    this.observer ??= new IntersectionObserver(
      (entries) => entries.forEach(({ target, isIntersecting }) => this.watchers.get(target)?.(isIntersecting)),
      { root: scrollParent(element), rootMargin: `${MARGIN}px 0px` },
    )
    this.watchers.set(element, tell)
    this.observer.observe(element)
  }

  unwatch(element: Element): void {
    this.watchers.delete(element)
    this.observer?.unobserve(element)
  }

  end(): void {
    this.observer?.disconnect()
  }
}
