import { gethpimg } from '@/kw/api/docHistoryApi'
import { batchdelpic, copydocimagedelandord } from '@/kw/api/generalApi'
import { getNewImg } from '@/kw/api/goodsApi'
import { behindScreens, uploadFile } from '@/kw/api/http'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { addhpimg, type PictureOwnerType } from '@/kw/api/orderDocApi'
import { findProcessRecord } from '@/kw/api/reminderApi'
import { RequestEnded } from '@/kw/api/requestEnded'
import type { ApiReply, Id } from '@/kw/api/types'
import { api } from '@/kw/api/urls'
import { withQuery } from '@/kw/api/withQuery'
import { tell } from '@/kw/locale/dialogs'
import { fetchPicture, unusedName } from '@/platform/pictures'
import { type ImageItem, isNew } from './imageItem'
import { accountGuard, askToRepeat, isStored, uploadPictures } from './uploadPictures'

/** Whose pictures they are: a code of the server, or how somebody has dealt with a reminder. */
export type OwnerType = PictureOwnerType | 'process'

/** One save of pictures, as plain data: it may have to wait for another run of the client. */
export interface PictureSave {
  /** The id under which the pictures hang. */
  hpid: Id
  /** Left out for goods. */
  type?: OwnerType
  /** The reminder to which a processing record belongs. */
  within?: Id
  /** All pictures, in the order in which they are shown. */
  list: ImageItem[]
  removed: Id[]
  files: Id[]
  /** What to do: change the pictures of a record, add to one that has none yet, or do both for the copy of a document. */
  way: 'change' | 'add' | 'copy'
}

const USER: OwnerType = 10

/** Some records take their pictures in ways of their own. */
const ownUploads: Partial<Record<OwnerType, [address: string, owner: string]>> = {
  process: [api.AddOrUpdateTransactionProcessUploadAPP, 'tpid'],
  13: [api.uploadscrapfiles, 'scrapId'],
  14: [api.uploadlossfiles, 'lossId'],
}

/** Ends with the pictures that could not be stored, after the user has been told. */
export function carryOut(save: PictureSave, isResumed: boolean): Promise<ImageItem[]> {
  return save.way === 'add' ? addAll(save, isResumed) : change(save, isResumed)
}

/** Each picture, copied ones too, is sent to the new record. */
async function addAll(save: PictureSave, isResumed: boolean): Promise<ImageItem[]> {
  const { hpid, type, list } = save
  const own = type && ownUploads[type]
  const names = namesToSend(list)
  const copies = new Map<ImageItem, string>()
  const insistOnAccount = accountGuard()
  const findMissing = () => missingOf(save, list, (picture) => names.get(picture))

  async function pathOf(picture: ImageItem): Promise<string> {
    if (isNew(picture)) return picture.ImageURL
    const path = copies.get(picture) ?? (await fetchPicture(picture.ImageURL, names.get(picture)!)).path
    copies.set(picture, path)
    return path
  }

  async function send(picture: ImageItem): Promise<ApiReply> {
    const path = await pathOf(picture).catch(() => undefined)
    insistOnAccount()
    if (!path) return { status: false, resData: undefined }
    if (own) return uploadFile({ url: own[0], path, formData: { json: JSON.stringify({ [own[1]]: hpid }) } })
    return addhpimg({ hpid, type: type as PictureOwnerType | undefined, files: path, ord: type ? undefined : list.indexOf(picture) + 1 })
  }

  return uploadPictures(isResumed ? await findMissing() : list, { send, findMissing, isOneByOne: !type, isResumed })
}

/** By them the server tells the pictures of a record apart, and a later run of the client finds those that have arrived. */
function namesToSend(list: ImageItem[]): Map<ImageItem, string> {
  const names = new Map(list.filter(isNew).map((picture) => [picture, picture.pathArr!.name]))
  for (const picture of list.filter(({ id }) => id)) {
    names.set(picture, unusedName(picture.fileName || picture.ImageURL.split('/').pop()!, [...names.values()]))
  }
  return names
}

async function change(save: PictureSave, isResumed: boolean): Promise<ImageItem[]> {
  const { hpid, type, list, removed, files, way } = save
  const isCopy = way === 'copy'
  /** What every upload tells about all pictures of the record. */
  const set = {
    hpid,
    remianids: [...list.filter((picture) => !isNew(picture)).map(({ id }) => id), ...files],
    // A user has one picture, which needs no order.
    ords: type === USER ? [] : [...list.map(({ id, pathArr }) => id || pathArr!.name), ...files],
    delids: isCopy ? [] : removed,
    type,
    ...isCopy && { imageType: type },
  }
  const address = (path: string) => withQuery(path, { jsondata: JSON.stringify(set) })
  const added = list.filter(isNew)
  const findMissing = () => missingOf(save, added, ({ pathArr }) => pathArr?.name)

  if (isCopy && !(isResumed && await hasPictures(save))) {
    await takeOver(save, set.remianids.length, () => behindScreens(() => copydocimagedelandord({ ...set, ords: set.remianids })))
  }
  const missing = await uploadPictures(isResumed ? await findMissing() : added, {
    send: ({ ImageURL: path }) => uploadFile({ url: address(api.edithpimg_2_0), path }), findMissing, isOneByOne: !type, isResumed,
  })
  // Every upload that has arrived has taken the removed pictures away, too.
  if (missing.length < added.length) return missing
  if (type && set.delids.length > 0) await insistOnAnswer(behindScreens(() => batchdelpic({ picids: set.delids })))
  else if (!type && (set.delids.length > 0 || added.length === 0)) await changeGoodsPictures(address(api.edithpimg_3_0))
  return missing
}

/** One request gives a copy all that it has from its source. Whatever comes of it, the new pictures are stored. */
async function takeOver(save: PictureSave, count: number, copy: () => ReturnType<typeof copydocimagedelandord>): Promise<void> {
  const insistOnAccount = accountGuard()
  const replies = await copy().then(({ data }) => [data], (error: unknown) => {
    // Without a session, the pictures wait for the next one.
    if (error instanceof RequestEnded && error.answered) throw error
    return []
  })
  insistOnAccount()
  if (count === 0 || replies.some(isStored) || await hasPictures(save).catch(() => false)) return
  const isWanted = await askToRepeat(count, replies, { isResumed: false })
  insistOnAccount()
  if (isWanted) await takeOver(save, count, copy)
}

/** The server knows new pictures of documents by their names. Of goods it only tells how many there are. */
async function missingOf(
  save: PictureSave, added: ImageItem[], nameOf: (picture: ImageItem) => string | undefined,
): Promise<ImageItem[]> {
  const { list, removed, files, type } = save
  const known = new Set([...list.map(({ id }) => id), ...removed, ...files].map(String))
  const arrived = (await storedRows(save)).filter(({ id }) => !known.has(String(id)))
  if (!type) return added.slice(arrived.length)
  return added.filter((picture) => !arrived.some(({ fileName }) => fileName === nameOf(picture)))
}

async function storedRows({ hpid, type, within }: PictureSave): Promise<{ id: Id, fileName?: string }[]> {
  if (type === 'process') return (await behindScreens(() => findProcessRecord(within!, hpid)))?.docList ?? []
  return (await behindScreens(() => type ? gethpimg({ hpid, type }) : getNewImg({ hpid }))).data.resData.rows
}

async function hasPictures(save: PictureSave): Promise<boolean> {
  return (await storedRows(save)).length > 0
}

async function changeGoodsPictures(url: string): Promise<void> {
  const reply = await uploadFile({ url })
  if (isStored(reply)) return
  const refusal = reply.msg || reply.errorMsg || undefined
  await tell(refusal ?? '请求失败，请检查网络或联系管理员')
  throw new RequestEnded({ refusal })
}
