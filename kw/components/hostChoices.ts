import { AppMethod, hostOffers, publishToHost } from '@/platform/hostBridge'
import { type CodeReader, readByCamera } from './useCodeReader'

/** What somebody has chosen or scanned in the host app. */
export interface HostChoice {
  /** "1" a warehouse, "2" a goods category, "4" a manufacturer; a scan has none. */
  type?: string
  id?: number | string
  /** Empty for all warehouses, or all categories; the text of a scan. */
  name?: string
  /** Place of a goods category in their tree. */
  index?: string
}

/**
 * Hears what the host answers to `choseCk`, `choseHplb`, `choseDw` and `scanCode`, while no screen above listens. Android
 * hands over an object, iOS its JSON text.
 */
export function hearChoices(take: (choice: HostChoice, isText: boolean) => void): void {
  publishToHost({
    getType: (choice) => take(choice as HostChoice, false),
    getTypeIos(text) {
      const choice = parseHostText<HostChoice>(text)
      if (choice) take(choice, true)
    },
  })
}

/** The host scans, and reads codes unasked where the phone has a key for it. */
export const useHostScanner: CodeReader = (take) => {
  hearChoices(({ name = '' }) => take(name))
  return askForScan(take)
}

/** For who hears the host himself. */
export const askForScan: CodeReader = (take) => () => hostOffers('scanCode') ? AppMethod('scanCode') : readByCamera(take)()

/** Unreadable text changes nothing. */
export function parseHostText<T>(text: string): T | undefined {
  try {
    const value = JSON.parse(text)
    return typeof value === 'object' && value ? value : undefined
  } catch {
    return undefined
  }
}
