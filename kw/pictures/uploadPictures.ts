import { rememberAccount } from '@/kw/api/session'
import type { ApiReply } from '@/kw/api/types'
import { ask } from '@/kw/locale/dialogs'
import { loadingWhile } from '@/platform/feedback'
import type { ImageItem } from './imageItem'

/**
 * Sends the pictures side by side, each by `send`, and judges every reply. When some were not stored the user hears
 * how many and may send just those again. Ends with the pictures that are still missing; the screen that asked may
 * be closed by then. `storedNames` says what the server has got of this save: a lost answer doesn't tell.
 */
export async function uploadPictures(
  pictures: ImageItem[],
  send: (picture: ImageItem) => Promise<ApiReply>,
  storedNames?: () => Promise<string[]>,
): Promise<ImageItem[]> {
  if (pictures.length === 0) return []
  const isSameAccount = rememberAccount()
  const replies = await loadingWhile('上传中', Promise.all(pictures.map(send)))
  const missing = await withoutStored(pictures.filter((_, place) => !isStored(replies[place]!)), storedNames)
  if (missing.length === 0) return []

  const reason = replies.filter((reply) => !isStored(reply)).map(({ msg, errorMsg }) => msg || errorMsg).find(Boolean)
  const isWanted = await ask(`${missing.length}张图片未能保存${reason ? `：${reason}` : ''}`, '重新上传')
  // The next account may have a document with the same id.
  if (!isWanted || !isSameAccount()) return missing
  return uploadPictures(await withoutStored(missing, storedNames), send, storedNames)
}

async function withoutStored(pictures: ImageItem[], storedNames?: () => Promise<string[]>): Promise<ImageItem[]> {
  if (pictures.length === 0 || !storedNames) return pictures
  const names = await storedNames().catch((): string[] => [])
  return pictures.filter(({ pathArr }) => !pathArr || !names.includes(pathArr.name))
}

export function isStored({ status }: ApiReply): boolean {
  return Number(status) === 1
}
