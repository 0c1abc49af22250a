import { gethpimg } from '@/kw/api/docHistoryApi'
import { batchdelpic, copydocimagedelandord } from '@/kw/api/generalApi'
import { uploadFile } from '@/kw/api/http'
import { RequestEnded } from '@/kw/api/requestEnded'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { addhpimg, type PictureOwnerType } from '@/kw/api/orderDocApi'
import type { Id } from '@/kw/api/types'
import { api } from '@/kw/api/urls'
import { withQuery } from '@/kw/api/withQuery'
import { companySettings } from '@/kw/company/company'
import { tell } from '@/kw/locale/dialogs'
import { fetchPicture } from '@/platform/pictures'
import { type ImageItem, isNew } from './imageItem'
import { keepUnderWay } from './underWay'
import { isStored, uploadPictures } from './uploadPictures'

interface Pictures {
  /** Id of the saved document or goods. */
  owner: Id
  /** Left out for goods. */
  type?: PictureOwnerType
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
 * Stores what has changed in the pictures of a document or goods. Ends with the pictures that could not be stored,
 * after the user has been told; an empty list means that all is done.
 */
export function savePictures(changes: PictureChanges): Promise<ImageItem[]> {
  return keepUnderWay(storeChanges(changes))
}

async function storeChanges(changes: PictureChanges): Promise<ImageItem[]> {
  const { type, list, isNewDocument } = changes
  const set = changeSet(changes)
  const address = (path: string) => withQuery(path, { jsondata: JSON.stringify(set) })
  const added = list.filter(isNew)

  if (isNewDocument) {
    // Should this fail, the user is told, and the new pictures are stored all the same.
    await Promise.allSettled([insistOnAnswer(copydocimagedelandord({ ...set, ords: set.remianids }))])
  }
  if (added.length > 0) {
    const missing = await uploadPictures(
      added,
      ({ ImageURL }) => uploadFile({ url: address(api.edithpimg_2_0), path: ImageURL }),
      type && (() => storedNames(set.hpid, type, [...set.remianids, ...set.delids])),
    )
    // Every upload takes the removed pictures away, too, but none has arrived.
    if (missing.length === added.length && set.delids.length > 0) await removeStored()
    return missing
  }
  if (!type || set.delids.length > 0) await removeStored()
  return []

  async function removeStored(): Promise<void> {
    if (type) await insistOnAnswer(batchdelpic({ picids: set.delids }))
    else await changeGoodsPictures(address(api.edithpimg_3_0))
  }
}

/** Names of the stored pictures that the form did not know. */
async function storedNames(hpid: Id, type: PictureOwnerType, known: Id[]): Promise<string[]> {
  const { data } = await gethpimg({ hpid, type })
  return data.resData.rows.filter(({ id }) => !known.map(String).includes(String(id))).map(({ fileName }) => fileName ?? '')
}

/** The same for orders, demands and goods that have just been created: each picture, copied ones too, is sent to them. */
export function addPictures({ owner, type, list }: Pictures): Promise<ImageItem[]> {
  const hpid = ownerId(owner, type)
  return keepUnderWay(uploadPictures(list, async (picture) => {
    try {
      const files = isNew(picture) ? picture.ImageURL : (await fetchPicture(picture.ImageURL)).path
      const ord = type ? undefined : list.indexOf(picture) + 1
      return await addhpimg({ hpid, type, files, ord })
    } catch {
      return { status: false, resData: undefined }
    }
  }, type && (() => storedNames(hpid, type, []))))
}

/** What every upload of one save tells about all pictures of the owner. */
function changeSet({ owner, type, list, removed = [], files = [], isNewDocument }: PictureChanges) {
  return {
    hpid: ownerId(owner, type),
    remianids: [...list.filter((picture) => !isNew(picture)).map(({ id }) => id), ...files],
    ords: [...list.map(({ id, pathArr }) => id || pathArr!.name), ...files],
    delids: isNewDocument ? [] : removed,
    type,
    ...isNewDocument && { imageType: type },
  }
}

/** Where stock documents are audited, their pictures hang on the document before its audit: its id with a minus. */
function ownerId(id: Id, type?: PictureOwnerType): Id {
  return (type === 1 || type === 2) && companySettings().hasDocumentAudit ? -id : id
}

async function changeGoodsPictures(url: string): Promise<void> {
  const reply = await uploadFile({ url })
  if (isStored(reply)) return
  await tell(reply.msg || reply.errorMsg || '请求失败，请检查网络或联系管理员')
  throw new RequestEnded(true)
}
