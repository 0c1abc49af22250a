/** Labels in the order of their characters, whatever order the server wrote them in. */
export function inOrder(figures: Record<string, number>): [label: string, value: number][] {
  return Object.entries(figures).sort(([a], [b]) => (a < b ? -1 : 1)).map(([label, value]) => [label, Number(value)])
}

/** Small figures need their decimal places to be told apart. */
export function axisPlaces(largest: number): number {
  return largest > 3 ? 0 : largest <= 0.4 ? 2 : 1
}
