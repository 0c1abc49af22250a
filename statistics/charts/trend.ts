/** Labels in the order of their characters, whatever order the server wrote them in. */
export function inOrder(figures: Record<string, number>): [label: string, value: number][] {
  return Object.entries(figures).sort(([a], [b]) => (a < b ? -1 : 1)).map(([label, value]) => [label, Number(value)])
}

/** What tells the points of an axis apart: the day or month without its year. */
export function withoutYear(label: string): string {
  return label.replace(/^\d{4}-/, '')
}

/** Small figures need their decimal places to be told apart. */
export function axisPlaces(largest: number): number {
  return largest > 3 ? 0 : largest <= 0.4 ? 2 : 1
}
