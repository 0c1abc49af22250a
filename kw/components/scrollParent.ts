/** The area that scrolls an element: its screen's content, or the sheet in which it stands. */
export function scrollParent(element: Element | null | undefined): HTMLElement | null {
  let parent = element?.parentElement ?? null
  while (parent && !/auto|scroll/.test(getComputedStyle(parent).overflowY)) parent = parent.parentElement
  return parent
}
