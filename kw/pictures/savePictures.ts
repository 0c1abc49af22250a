import { RequestEnded } from '@/kw/api/requestEnded'
import { accountOf, readSession } from '@/kw/api/session'
import type { Id, StoredPicture } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import { type ImageItem, storedItem } from './imageItem'
import { carryOut, type OwnerType, type PictureSave } from './pictureSave'
import { takeTurn } from './underWay'
import { forgetSave, keepSave, newKey, recallSaves, whileNobodyElse } from './waitingSaves'

interface Pictures {
  /** Id of the saved document or goods. */
  owner: Id
  /** Left out for goods. */
  type?: OwnerType
  /** The reminder to which a processing record belongs. */
  within?: Id
  /** All pictures, in the order in which they are shown. */
  list: ImageItem[]
}

interface PictureChanges extends Pictures {
  /** Ids of the stored pictures and files that the user took away. */
  removed?: Id[]
  /** Ids of the stored files that are no pictures and stay. */
  files?: Id[]
  /** The document has just been created: what is stored belongs to the one it was copied from, and stays there, too. */
  isNewDocument?: boolean
}

/**
 * Stores what has changed in the pictures of a document or goods, behind the screens: nobody needs to wait. Should the
 * page go before it is done, the next one of the same account goes on.
 *
 * Ends with the pictures that could not be stored, after the user has been told; an empty list means that all is done, and
 * nothing that it goes on later, as after an expired session.
 */
export function savePictures(
  { owner, type, list, removed = [], files = [], isNewDocument }: PictureChanges,
): Promise<ImageItem[] | undefined> {
  return begin({ hpid: ownerId(owner, type), type, list, removed, files, way: isNewDocument ? 'copy' : 'change' })
}

/**
 * The same for orders, demands and others that have just been created: each picture is sent to them, and with it what they take
 * over from the record that they were copied from, `files` included.
 */
export async function addPictures(
  { owner, type, within, list, files = [] }: Pictures & { files?: StoredPicture[] },
): Promise<ImageItem[] | undefined> {
  const all = [...list, ...files.map(storedItem)]
  return all.length === 0 ? [] : begin({ hpid: ownerId(owner, type), type, within, list: all, removed: [], files: [], way: 'add' })
}

/** Goes on with what an earlier run of the client has left to be done for this account. */
export async function resumePictures(): Promise<void> {
  const account = accountOf(readSession())
  for (const [key, save] of await recallSaves(account)) {
    void whileNobodyElse(key, () => takeTurn(() => finish(key, account, save, true)))
  }
}

function begin(save: PictureSave): Promise<ImageItem[] | undefined> {
  const key = newKey()
  const account = accountOf(readSession())
  keepSave(key, account, save)
  const end = takeTurn(() => finish(key, account, save, false))
  void whileNobodyElse(key, () => end.catch(() => undefined))
  return end
}

async function finish(key: string, account: string, save: PictureSave, isResumed: boolean): Promise<ImageItem[] | undefined> {
  // Whoever has left finds them waiting when he comes back.
  if (accountOf(readSession()) !== account) return undefined
  try {
    const missing = await carryOut(save, isResumed)
    forgetSave(key)
    return missing
  } catch (error) {
    if (error instanceof RequestEnded && !error.refusal) return undefined
    forgetSave(key)
    throw error
  }
}

/** Where stock documents are audited, their pictures hang on the document before its audit: its id with a minus. */
function ownerId(id: Id, type?: OwnerType): Id {
  return (type === 1 || type === 2) && companySettings().hasDocumentAudit ? -id : id
}
