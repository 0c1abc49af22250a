import { settings } from '@/kw/api/settings'
import { hasWebBluetooth, type Radio, webBluetooth } from '@/platform/bluetooth'
import { isApple } from '@/platform/hostBridge'

/** Why this page cannot reach printers, for whoever wants to print; nothing where it can. No iPhone lets a page near them. */
export function printingObstacle(): string | undefined {
  if (settings.simulatedPrinters || hasWebBluetooth()) return undefined
  return window.isSecureContext || isApple()
    ? '此浏览器不能连接蓝牙打印机，请在安卓手机上用 Chrome 打开'
    : '网址以 https 开头时才能连接蓝牙打印机，请联系管理员'
}

export async function openRadio(): Promise<Radio> {
  return settings.simulatedPrinters ? (await import('./simulated')).simulatedRadio : webBluetooth(settings.printerServices)
}
