import { demands } from '@/service/demands'
import { byId, picturesOf, thumbnailOf } from '@/service/lookups'
import { insist, ok, refuse, type Reply } from '@/service/reply'
import type { Picture, PictureOwner, World } from '@/service/world'
import { writeOffs } from '@/service/writeOffs'
import { defineOperations, type Handler, type PublicRequest, type ServiceRequest, type UploadedFile } from './define'

/** What an upload or a copy says about all pictures of its owner. */
interface ChangeSet {
  hpid: number | string
  /** Missing for the pictures of an item. */
  type?: PictureOwner
  /** Stored pictures by id, new ones by file name, in the order in which they are shown. */
  ords?: (number | string)[]
  remianids?: (number | string)[]
  delids?: (number | string)[]
}

const uploaded: Reply = { status: 1, msg: '上传成功' }

/** Documents that are not finished send their id with a minus sign. */
const ownerId = (id: unknown) => Math.abs(Number(id))

/** Nobody finds a picture again that hangs on something else than its document or goods. */
function insistOnOwner(world: World, { type, hpid }: Pick<Picture, 'type' | 'hpid'>): void {
  const { stockDocuments, transfers, orders, goods } = world
  const owners: Partial<Record<PictureOwner, { id: number }[]>> = {
    0: goods, 7: goods, 1: stockDocuments, 2: stockDocuments, 3: transfers, 4: orders, 5: orders, 6: orders, 9: demands(world),
    10: world.users, 13: writeOffs(world), 14: writeOffs(world),
  }
  insist(byId(owners[type] ?? [{ id: hpid }], hpid), '图片所属的单据不存在')
}

export const pictureOperations = defineOperations({
  gethpimg({ query, world }) {
    const rows = picturesOf(world, query.number('type') as PictureOwner, ownerId(query.text('hpid'))).map(pictureRow)
    return ok({ rows, total: rows.length })
  },

  queryHpImg(request) {
    const { query, world } = request
    const rows = picturesOf(world, 0, query.number('hpid'))
      .map(({ id, path }) => ({ id, imageURL: completeAddress(request, path) }))
    return ok({ rows, total: rows.length })
  },

  batchdelpic({ query, world }) {
    removePictures(world, query.ids('picids'))
    return ok(null, { msg: '删除成功' })
  },

  addHpimg({ query, files, world }) {
    const owner = { type: query.number('type') as PictureOwner, hpid: ownerId(query.text('hpid')) }
    insist(files.length, '没有收到图片')
    insistOnOwner(world, owner)
    for (const file of files) storePicture(world, owner, file, query.number('ord') || undefined)
    return uploaded
  },

  edithpimg_2_0: changePictures,
  edithpimg_3_0: changePictures,

  /** Takes the pictures of a copied document over to the new one. */
  copydocimagedelandord({ query, world }) {
    const { hpid, type, remianids = [], ords = [] } = query.all() as unknown as ChangeSet
    for (const picture of world.pictures.filter(({ id }) => remianids.map(Number).includes(id))) {
      world.pictures.push({
        ...picture, id: world.nextId(), copyOf: picture.id, hpid: ownerId(hpid), type: type ?? picture.type,
        ord: ords.map(Number).indexOf(picture.id) + 1,
      })
    }
    return ok()
  },
})

/** Where the client need not know the address of pictures. It comes in the spelling of the server's file system. */
export function completeAddress({ cloud, origin }: PublicRequest, path: string): string {
  return new URL(cloud.settings.imageUrl, origin).href + path.replaceAll('/', '\\')
}

export function pictureRow({ id, fileName, path }: Picture) {
  return { id, fileName, imageURL: path, compressImageURL: thumbnailOf(path) }
}

function changePictures({ query, files, world }: ServiceRequest): ReturnType<Handler> {
  let set: ChangeSet
  try {
    set = JSON.parse(query.text('jsondata')) as ChangeSet
  } catch {
    return refuse('图片信息有误')
  }
  const owner = { type: set.type ?? 0, hpid: ownerId(set.hpid) }
  insist(owner.hpid, '图片信息有误')
  insistOnOwner(world, owner)
  removePictures(world, (set.delids ?? []).map(Number))
  for (const file of files) storePicture(world, owner, file)
  // Uploads of one save run side by side and all carry the same order, so each sets it for what is there already.
  const order = (set.ords ?? []).map(String)
  for (const picture of picturesOf(world, owner.type, owner.hpid)) {
    // The form of a copied document knows the pictures by the ids of the document they were copied from.
    const names = [picture.id, picture.copyOf, picture.fileName].map(String)
    const place = order.indexOf(names.find((name) => order.includes(name)) ?? '')
    if (place >= 0) picture.ord = place + 1
  }
  return uploaded
}

export function removePictures(world: World, ids: number[]): void {
  world.pictures = world.pictures.filter(({ id }) => !ids.includes(id))
}

/** Behind the others, unless it is told its place. */
export function storePicture(world: World, owner: Pick<Picture, 'type' | 'hpid'>, file: UploadedFile, place?: number): void {
  const id = world.nextId()
  const ord = place ?? (picturesOf(world, owner.type, owner.hpid).at(-1)?.ord ?? 0) + 1
  const ending = /\.[a-z0-9]{1,5}$/i.exec(file.name)?.[0].toLowerCase() ?? ''
  world.pictures.push({
    ...owner, id, fileName: file.name, path: `uploads/${id}${ending}`, mime: file.type, data: file.data, ord,
  })
}
