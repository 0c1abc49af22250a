import { settings } from '@/kw/api/settings'
import { hasWebBluetooth, type Radio, webBluetooth } from '@/platform/bluetooth'

/** iPhones let no page near a printer. */
export function canPrint(): boolean {
  return settings.simulatedPrinters || hasWebBluetooth()
}

export async function openRadio(): Promise<Radio> {
  return settings.simulatedPrinters ? (await import('./simulated')).simulatedRadio : webBluetooth(settings.printerServices)
}
