import { settings } from '@/kw/api/settings'

/** What the QR code says. The code stands in it as it is: whoever reads it does not decode it. */
export function linkInPicture(code: string): string {
  return `${settings.invitationUrl}?jsondata=${code}`
}

/** The screen that a shared message opens. */
export function sharedPath(code: string): string {
  return `/pages/empty/empty?jsondata=${encodeURIComponent(code)}`
}
