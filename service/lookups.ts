import { parseTime } from '@/platform/dates'
import { exact } from './ledger'
import type { Parameters } from './parameters'
import { insist } from './reply'
import type { Goods, Location, Picture, PictureOwner, TreeName, TreeNode, User, Warehouse, World } from './world'

export function may(user: User, right: number): boolean {
  return user.rights[right] === '1'
}

/** Ends the operation with a refusal unless the user has the right. */
export function insistOnRight(user: User, right: number): void {
  insist(may(user, right), '当前账号无此权限')
}

export function byId<T extends { id: number }>(records: readonly T[], id: number): T | undefined {
  return records.find((record) => record.id === id)
}

/** Who entered a record. */
export function creatorOf(world: World, { lrrid }: { lrrid: number }): string {
  return byId(world.users, lrrid)?.name ?? ''
}

export function setting(world: World, gid: string, itemID: string): string {
  return world.settings.find((row) => row.gid === gid && row.itemID === itemID)?.itemV ?? ''
}

/** The company's clock as the server writes times. */
export function timestamp(world: World): string {
  return parseTime(world.now())!
}

export function today(world: World): string {
  return timestamp(world).slice(0, 10)
}

/** When something has happened, in the client's words: some of its screens only name the day. */
export function momentNamed(world: World, text: string): string {
  const time = parseTime(text || world.now())!
  return time === `${today(world)} 00:00:00` ? timestamp(world) : time
}

/** Negative once the day has passed. */
export function daysUntil(world: World, day: string): number {
  return Math.round((Date.parse(day.slice(0, 10)) - Date.parse(today(world))) / 86_400_000)
}

/** The search of all lists: any of the texts contains the word, whatever its case; no word finds everything. */
export function contains(word: string, ...texts: (string | null | undefined)[]): boolean {
  const wanted = word.trim().toLowerCase()
  return !wanted || texts.some((text) => text?.toLowerCase().includes(wanted))
}

/** Whether a day lies between two that the request may name. One that is not known yet comes before no end. */
export function isWithin(day: string, query: Parameters, from: string, to: string): boolean {
  return (!query.has(from) || day >= query.text(from)) && (!query.has(to) || (day !== '' && day <= query.text(to)))
}

const goodsTexts = [
  'hpmc', 'hpbm', 'ggxh', 'hptm', 'sccs', 'res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'resd1', 'resd2',
] as const

/** By their texts, lists of goods can be narrowed one by one. What somebody scans takes the place of a barcode. */
export function hasTexts(item: Goods, query: Parameters): boolean {
  return goodsTexts.every((field) => contains(query.text(field), item[field]) || field === 'hptm' && query.text(field) === labelCode(item))
}

export function labelCode({ hptm, hpbm, hpmc }: Goods): string {
  return hptm || hpbm || hpmc
}

export function warehouseName(world: World, id: number): string {
  return byId(world.warehouses, id)?.ckName ?? ''
}

export function departmentName(world: World, id: number): string {
  return treeNode(world, 'dep', id)?.name ?? ''
}

export function projectName(world: World, id: number): string {
  return id === -1 ? '多个项目' : byId(world.projects, id)?.name ?? ''
}

export function mayUseWarehouse(user: User, ckid: number): boolean {
  return user.ckids === 'all' || user.ckids.includes(ckid)
}

/** The warehouses a user may use; stopped ones only when asked for. */
export function warehousesOf(world: World, user: User, { stopped = false } = {}): Warehouse[] {
  return world.warehouses.filter((warehouse) => (stopped || !warehouse.stopped) && mayUseWarehouse(user, warehouse.id))
}

/** The locations of a warehouse, or of all that the user may use, that are called as was asked for. */
export function locationsOf(world: World, user: User, query: Parameters): Location[] {
  const ckid = query.number('ckid')
  return world.locations.filter((location) =>
    (ckid ? location.ckid === ckid : true)
    && mayUseWarehouse(user, location.ckid)
    && !location.stopped
    && contains(query.text('kwname'), location.name))
}

export function treeNode(world: World, tree: TreeName, id: number): TreeNode | undefined {
  return byId(world.trees[tree], id)
}

/** True when the node lies in the subtree with this index; an empty index is the whole tree. */
export function isBelow(world: World, tree: TreeName, id: number, index: string): boolean {
  return !index || (treeNode(world, tree, id)?.index.startsWith(index) ?? false)
}

/** The goods that a user looks after: of one type, or all. */
export function goodsOf(world: World, { hplxindex = '' }: User): Goods[] {
  return hplxindex ? world.goods.filter(({ lbid }) => isBelow(world, 'hplx', lbid, hplxindex)) : world.goods
}

/** The same as a question, for whatever names an item. */
export function looksAfter(world: World, user: User): (of: { hpid: number }) => boolean {
  if (!user.hplxindex) return () => true
  const ids = new Set(goodsOf(world, user).map(({ id }) => id))
  return ({ hpid }) => ids.has(hpid)
}

/** Stock of one item in one warehouse, or with 0 in all that the user may use. */
export function stockFor(world: World, user: User, hpid: number, ckid: number): number {
  if (ckid) return world.ledger.stockOf({ hpid, ckid })
  if (user.ckids === 'all') return world.ledger.stockOf({ hpid })
  return exact(user.ckids.reduce((sum, id) => sum + world.ledger.stockOf({ hpid, ckid: id }), 0))
}

/** What unfinished stock-out documents will take of that stock, by goods. */
export function reservedStock(world: World, user: User, ckid: number): Map<number, number> {
  const reserved = new Map<number, number>()
  for (const document of world.stockDocuments) {
    if (document.direction === 1 || document.status === 4 || document.status === -1) continue
    if (ckid ? document.ckid !== ckid : !mayUseWarehouse(user, document.ckid)) continue
    for (const { hpid, msl } of document.lines) reserved.set(hpid, exact((reserved.get(hpid) ?? 0) + msl))
  }
  return reserved
}

export function picturesOf(world: World, type: PictureOwner, id: number): Picture[] {
  return world.pictures
    .filter((picture) => picture.type === type && picture.hpid === id)
    .sort((a, b) => a.ord - b.ord)
}

/** What lists show with the name of an item, as the company wants it: `hpres1Name`, `hpres1` … */
export function shownFields(world: World): (goods: Goods) => Record<string, unknown> {
  const columns = world.fieldDisplay
    .filter(({ tablename, clumnname, isvisible }) => tablename === 'apphp' && isvisible && clumnname !== 'hpmc')
    .slice(0, 3)
  const valueOf = (goods: Goods, column: string) =>
    column === 'lbs' ? treeNode(world, 'hplx', goods.lbid)?.name : goods[column as keyof Goods]
  return (goods) => Object.fromEntries(columns.flatMap(({ clumnname, caption }, place) =>
    [[`hpres${place + 1}Name`, caption], [`hpres${place + 1}`, valueOf(goods, clumnname) ?? '']]))
}

/** Where the small version of a stored picture lies. */
export function thumbnailOf(path: string): string {
  return path && `small/${path}`
}

/**
 * Goods as the goods query answers them, with upper-case keys. `direc` is the kind of document they are chosen for.
 */
export function goodsRows(
  world: World, user: User, goods: readonly Goods[], { ckid = 0, direc = 0 } = {},
): Record<string, unknown>[] {
  const reserved = reservedStock(world, user, ckid)
  const shown = shownFields(world)
  const pictures = new Map<number, string>()
  for (const { type, hpid, path } of world.pictures) if (type === 0 && !pictures.has(hpid)) pictures.set(hpid, path)
  const used = direc === 2 ? usedBudget(world) : undefined

  return goods.map((item) => {
    const kcsl = stockFor(world, user, item.id, ckid)
    const picture = pictures.get(item.id) ?? ''
    const incoming = direc === 1 || direc === 5
    return {
      id: item.id, HPMC: item.hpmc, HPBM: item.hpbm, GGXH: item.ggxh, HPTM: item.hptm, SCCS: item.sccs,
      JLDW: item.jldw, JLDW2: item.jldw2, BigNum: item.bigNum || null,
      LBS: treeNode(world, 'hplx', item.lbid)?.name ?? '', lbid: item.lbid,
      RKCKJ: may(user, 158) ? item.rkckj : null, CKCKJ: may(user, 159) ? item.ckckj : null,
      HPSX: item.hpsx, HPXX: item.hpxx,
      cklimitmsl: item.cklimitmsl,
      remaincklimit: item.cklimitmsl === null ? null : exact(item.cklimitmsl - (used?.get(item.id) ?? 0)),
      kcsl, canUseKcsl: exact(kcsl - (reserved.get(item.id) ?? 0)),
      isStartBatch: item.isStartBatch, isNeedSerialNo: item.isNeedSerialNo,
      ImageURL: picture, CompressImageURL: thumbnailOf(picture),
      dj: (incoming ? item.rkckj : direc === 2 || direc === 6 ? item.ckckj : null) ?? '',
      bz: item.bz, BZ: item.bz,
      res1: item.res1, res2: item.res2, res3: item.res3, res4: item.res4, res5: item.res5, res6: item.res6,
      resd1: item.resd1, resd2: item.resd2,
      ...shown(item),
    }
  })
}

const shownKeys = ['hpres1', 'hpres1Name', 'hpres2', 'hpres2Name', 'hpres3', 'hpres3Name']

/** The fields that the company shows with its goods, out of the row of `goodsRows`. Some details spell them `hpdres1` … */
export function shownIn(goods: Record<string, unknown> = {}, prefix: 'hpres' | 'hpdres' = 'hpres'): Record<string, unknown> {
  return Object.fromEntries(shownKeys.map((key) => [key.replace('hpres', prefix), goods[key]]))
}

const keysInLine = [
  'HPMC', 'HPBM', 'GGXH', 'JLDW', 'JLDW2', 'BigNum', 'LBS', 'HPTM', 'SCCS', 'HPSX', 'HPXX', 'RKCKJ', 'CKCKJ', 'isStartBatch', 'ImageURL',
  'CompressImageURL', 'canUseKcsl', 'cklimitmsl', 'remaincklimit',
  ...shownKeys,
]

/**
 * What a stored line tells of its goods, out of the row of `goodsRows`. Custom fields of the goods begin with "Hp", so that
 * those of the line can have the same names.
 */
export function goodsInLine(goods: Record<string, unknown>): Record<string, unknown> {
  return {
    ...Object.fromEntries(keysInLine.map((key) => [key, goods[key] ?? ''])),
    ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((place) => [`HpRes${place}`, goods[`res${place}`]])),
  }
}

/** What has left of each item this year, against its budget. */
export function usedBudget(world: World): Map<number, number> {
  const used = new Map<number, number>()
  const from = `${today(world).slice(0, 4)}-01-01`
  for (const { hpid, msl } of world.ledger.movements({ kind: 'ck', from })) {
    used.set(hpid, exact((used.get(hpid) ?? 0) - msl))
  }
  return used
}
