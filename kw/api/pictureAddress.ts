import { settings } from './settings'

/** Servers name pictures in several spellings: by a path in the picture storage, or by the whole address. */
export function pictureAddress(name: string): string {
  const path = name.replaceAll('\\', '/')
  const isWhole = /^(https?:|blob:|data:)/.test(path) || path.startsWith(settings.imageUrl)
  return isWhole ? path : settings.imageUrl + path.replace(/^\//, '')
}
