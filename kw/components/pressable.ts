/**
 * What a part needs to act as a button once its host listens to `click`: a press highlight, and the keyboard.
 * Rows and cards cannot be real buttons, since they hold buttons themselves.
 */
export function pressable(attributes: Record<string, unknown>) {
  if (!attributes.onClick) return {}
  return { class: 'pressable', role: 'button', tabindex: 0, onKeydown: clickOnEnter }
}

function clickOnEnter(event: KeyboardEvent): void {
  if (event.key !== 'Enter' || event.target !== event.currentTarget) return
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).click()
}
