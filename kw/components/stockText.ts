/** The stock of an item in a list; hidden, it takes less room than elsewhere. */
export function stockText(quantity: number | null | undefined, { seesQuantities }: { seesQuantities: boolean }): string | number {
  return seesQuantities ? quantity || 0 : '***'
}
