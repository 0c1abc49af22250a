import { RequestEnded } from '@/kw/api/requestEnded'
import { rememberAccount } from '@/kw/api/session'
import type { ApiReply } from '@/kw/api/types'
import { t } from '@/kw/locale'
import { ask } from '@/kw/locale/dialogs'
import type { ImageItem } from './imageItem'

interface Way {
  send: (picture: ImageItem) => Promise<ApiReply>
  /** What the server has not got of this save: a lost answer doesn't tell. */
  findMissing: () => Promise<ImageItem[]>
  /** None is sent before the one in front of it has arrived: then their number tells which are there. */
  isOneByOne: boolean
  /** The user has left them behind in an earlier run of the client. */
  isResumed: boolean
}

/**
 * Sends the pictures and judges every reply. When some were not stored the user hears how many and may send just those
 * again. Ends with the pictures that are still missing.
 */
export async function uploadPictures(pictures: ImageItem[], way: Way): Promise<ImageItem[]> {
  if (pictures.length === 0) return []
  const insistOnAccount = accountGuard()
  const replies = await (way.isOneByOne ? sendInOrder(pictures, way.send) : Promise.all(pictures.map(way.send)))
  insistOnAccount()
  const failed = pictures.filter((_, place) => !isStored(replies[place]))
  const missing = await stillMissing(failed, way)
  if (missing.length === 0) return []
  if (way.isOneByOne && missing.length < failed.length) return uploadPictures(missing, way)

  const reason = replies.filter((reply) => !isStored(reply)).map(({ msg, errorMsg }) => msg || errorMsg).find(Boolean)
  const outcome = `${way.isResumed ? t('上次有') : ''}${missing.length}${t('张图片未能保存')}`
  const isWanted = await ask(reason ? `${outcome}${t('：')}${reason}` : outcome, '重新上传')
  insistOnAccount()
  return isWanted ? uploadPictures(await stillMissing(missing, way), way) : missing
}

/** The next account may have a document with the same id, and is told nothing. The pictures wait for their own. */
export function accountGuard(): () => void {
  const isSameAccount = rememberAccount()
  return () => {
    if (!isSameAccount()) throw new RequestEnded(true)
  }
}

async function sendInOrder(pictures: ImageItem[], send: Way['send']): Promise<ApiReply[]> {
  const insistOnAccount = accountGuard()
  const replies: ApiReply[] = []
  for (const picture of pictures) {
    insistOnAccount()
    replies.push(await send(picture))
    if (!isStored(replies.at(-1))) break
  }
  return replies
}

async function stillMissing(pictures: ImageItem[], { findMissing }: Way): Promise<ImageItem[]> {
  if (pictures.length === 0) return []
  const missing = await findMissing().catch(() => pictures)
  return pictures.filter((picture) => missing.includes(picture))
}

export function isStored(reply: ApiReply | undefined): boolean {
  return Number(reply?.status) === 1
}
