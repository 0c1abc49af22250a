/**
 * For the root of a row or card: once its host listens to `click`, a tap anywhere on it counts. As it may hold buttons, it
 * cannot be one itself; its `RowTitle` is.
 */
export function pressable({ onClick }: Record<string, unknown>) {
  return onClick ? { class: 'pressable' } : {}
}
