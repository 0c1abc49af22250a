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

/** So many go out side by side at most, and only as many as the line has lately carried in this time, far below its limit for one. */
const MOST_AT_ONCE = 4
const SHORT_WHILE = 15_000

/**
 * Sends the pictures and judges every reply. When some were not stored the user hears how many and may send just those
 * again. Ends with the pictures that are still missing.
 */
export async function uploadPictures(pictures: ImageItem[], way: Way): Promise<ImageItem[]> {
  if (pictures.length === 0) return []
  const insistOnAccount = accountGuard()
  const replies = await sendAll(pictures, way)
  insistOnAccount()
  const failed = pictures.filter((_, place) => !isStored(replies[place]))
  const missing = await stillMissing(failed, way)
  if (missing.length === 0) return []
  // What came to a halt after an answer was lost goes on.
  if (replies.length < pictures.length && missing.length < failed.length) return uploadPictures(missing, way)

  const isWanted = await askToRepeat(missing.length, replies, way)
  insistOnAccount()
  return isWanted ? uploadPictures(await stillMissing(missing, way), way) : missing
}

/** True when the user, who hears how many pictures are missing and why, wants to have them sent again. */
export function askToRepeat(count: number, replies: ApiReply[], { isResumed }: Pick<Way, 'isResumed'>): Promise<boolean> {
  const reason = replies.filter((reply) => !isStored(reply)).map(({ msg, errorMsg }) => msg || errorMsg).find(Boolean)
  const outcome = `${isResumed ? t('上次有') : ''}${count}${t('张图片未能保存')}`
  return ask(reason ? `${outcome}${t('：')}${reason}` : outcome, '重新上传', { isOfAnyScreen: true })
}

/** The next account may have a document with the same id, and is told nothing. The pictures wait for their own. */
export function accountGuard(): () => void {
  const isSameAccount = rememberAccount()
  return () => {
    if (!isSameAccount()) throw new RequestEnded()
  }
}

/** Ends early where it would only keep the user waiting for the news. */
async function sendAll(pictures: ImageItem[], { send, isOneByOne }: Way): Promise<ApiReply[]> {
  const insistOnAccount = accountGuard()
  const replies: ApiReply[] = []
  let atOnce = 1
  while (replies.length < pictures.length) {
    insistOnAccount()
    const start = performance.now()
    const batch = await Promise.all(pictures.slice(replies.length, replies.length + atOnce).map(send))
    const duration = performance.now() - start
    replies.push(...batch)
    if (!batch.some(isStored) && (isOneByOne || duration > SHORT_WHILE)) break
    if (!isOneByOne) atOnce = Math.min(Math.max(Math.floor(SHORT_WHILE * batch.length / duration), 1), MOST_AT_ONCE)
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
