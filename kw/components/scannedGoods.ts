import { switchTab } from '@/platform/navigation'

let scanned = ''

/** The list of goods is a tab, which may be open already: it asks for the code when it shows. */
export function findScannedGoods(code: string): void {
  scanned = code
  void switchTab('/pages/goods/goods')
}

export function takeScannedCode(): string {
  const code = scanned
  scanned = ''
  return code
}
