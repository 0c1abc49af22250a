import { showActionSheet } from './feedback'
import { phoneNumbersIn } from './textParsers'

/** iPhones with a round display, which needs room below the last button, are at least this high. */
const ROUND_DISPLAY_HEIGHT = 812

/** iPhone browsers don't tell their model: the height of the screen does. */
export function deviceModel(): string {
  const isIphone = /iphone/i.test(navigator.userAgent)
  const height = Math.max(window.screen.width, window.screen.height)
  if (isIphone) return height >= ROUND_DISPLAY_HEIGHT ? 'iPhone X' : 'iPhone'
  return navigator.userAgent
}

/** Whether the display needs room below the last button. */
export function isFullScreenModel(model: string | undefined): boolean {
  return /iphone|iPhone/.test(model ?? '') && /X|1[1-7]/.test(model ?? '')
}

export function deviceLanguage(): string {
  return navigator.language
}

export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copyBySelection(text)
  }
}

/** Where a field holds several numbers, people choose one. */
export async function callPhone(text: string): Promise<void> {
  const numbers = phoneNumbersIn(text)
  const number = numbers[numbers.length > 1 ? await showActionSheet(numbers) ?? -1 : 0]
  if (number) window.location.href = `tel:${number.replace(/[^\d+,]/g, '')}`
}

/** A browser can't write to the album: the picture is downloaded. False when it can't be read. */
export async function saveImageToAlbum(address: string, name: string): Promise<boolean> {
  try {
    const reply = await fetch(address)
    if (!reply.ok) return false
    const url = URL.createObjectURL(await reply.blob())
    const link = document.createElement('a')
    link.href = url
    link.download = name
    // Firefox has followed no link outside the page for long.
    document.body.append(link)
    link.click()
    link.remove()
    setTimeout(() => URL.revokeObjectURL(url), 60_000)
    return true
  } catch {
    return false
  }
}

/** The clipboard proper exists on secure pages only. */
function copyBySelection(text: string): boolean {
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position:fixed;top:0;opacity:0'
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}
