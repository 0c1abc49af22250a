/**
 * Some phones lay the keyboard over the page. The client then keeps to the height that is left, so that its main button
 * stays in sight.
 */
export function followVisibleHeight(): void {
  const viewport = window.visualViewport
  if (!viewport) return
  const follow = () => {
    document.documentElement.style.setProperty('--visible-height', `${viewport.height * viewport.scale}px`)
    // They have also moved the page to show the field, which now fits by itself.
    window.scrollTo(0, 0)
    if (document.activeElement?.matches('input, textarea')) document.activeElement.scrollIntoView({ block: 'nearest' })
  }
  viewport.addEventListener('resize', follow)
  follow()
}
