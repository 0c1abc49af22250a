import { isSameId } from '@/kw/api/isSameId'
import type { LocationRow } from '@/kw/api/locationPickerApi'
import type { kwopreate, ShelfGoods, ShelfPlace } from '@/kw/api/shelfApi'
import type { Id, WarehouseName } from '@/kw/api/types'
import { accAdd, roundTo, subtr } from '@/platform/decimal'

/** What differs between putting away, taking down and moving. Captions go through the dictionary. */
export interface ShelfWork {
  title: string
  /** The server counts the same work from 0 when it lists goods, and from 1 when it carries it out. */
  listCode: 0 | 1 | 2
  code: 1 | 2 | 3
  /** Goods leave a storage location; otherwise they lie on none yet. */
  takes: boolean
  /** Goods come to a storage location; otherwise they lie on none afterwards. */
  puts: boolean
  stockCaption: string
  availableCaption: string
  quantityCaption: string
  missingQuantity: string
  success: string
  nothingToDo: string
}

export const shelfWorks = {
  putAway: {
    title: '上架', listCode: 0, code: 1, takes: false, puts: true,
    stockCaption: '未上架数量', availableCaption: '未上架数量', quantityCaption: '上架数量',
    missingQuantity: '请输入上架数量', success: '上架成功', nothingToDo: '没有待上架的货品',
  },
  takeDown: {
    title: '下架', listCode: 1, code: 2, takes: true, puts: false,
    stockCaption: '已上架数量', availableCaption: '库位库存', quantityCaption: '下架数量',
    missingQuantity: '请输入下架数量', success: '下架成功', nothingToDo: '没有已上架的货品',
  },
  move: {
    title: '移库', listCode: 2, code: 3, takes: true, puts: true,
    stockCaption: '已上架数量', availableCaption: '库位库存', quantityCaption: '移动数量',
    missingQuantity: '请输入上架数量', success: '移库成功', nothingToDo: '没有已上架的货品',
  },
} as const satisfies Record<string, ShelfWork>

interface Place {
  id: Id
  name: string
}

/** One item on its way: from where, to where, and how much of it. */
export interface Task {
  goods: ShelfGoods
  warehouse: WarehouseName
  source?: Place
  target?: Place
  available: number
  quantity: number
  /** Somebody has entered the quantity; it no longer follows the source. */
  isEntered?: boolean
}

/** The entry under which the server sums up all warehouses; it is no warehouse itself. */
export function isEveryWarehouse({ ckName }: WarehouseName): boolean {
  return ckName === '所有仓库'
}

/** With one warehouse chosen, goods that lie on no location have one place only, which the server does not list. */
export function placesOf(work: ShelfWork, goods: ShelfGoods, warehouse: WarehouseName): ShelfPlace[] {
  return work.takes || isEveryWarehouse(warehouse) ? goods.details ?? [] : []
}

/** What has been overdrawn cannot be taken from there. */
export function canStartAt(work: ShelfWork, { msl }: ShelfPlace): boolean {
  return !work.takes || msl >= 0
}

/** `place` is where the user has tapped; without it the goods as a whole. */
export function taskFor(goods: ShelfGoods, warehouse: WarehouseName, place?: ShelfPlace): Task {
  const quantity = place?.msl ?? goods.msl
  const task = { goods, warehouse, available: quantity, quantity }
  if (!place) return task
  if (isEveryWarehouse(warehouse)) return { ...task, warehouse: { id: place.ckid!, ckName: place.name } }
  return { ...task, source: { id: place.kwid!, name: place.name } }
}

/**
 * All that lies on the new source is proposed; without one, all that there is. What somebody has entered stays, and the same source,
 * chosen again to be sure, changes nothing.
 */
export function withSource(task: Task, row: LocationRow | ''): Task {
  const source = placeOf(row)
  if (source && task.source && isSameId(source.id, task.source.id)) return task
  const available = row ? row.kwMsl ?? 0 : task.goods.msl
  return { ...task, source, available, quantity: task.isEntered ? task.quantity : available }
}

export function withTarget(task: Task, row: LocationRow | ''): Task {
  return { ...task, target: placeOf(row) }
}

/** With what its location holds by now, found among the goods of the warehouse. The quantity stays as it was entered. */
export function withStock(task: Task, found: ShelfGoods[]): Task {
  const goods = found.find(({ hpid }) => isSameId(hpid, task.goods.hpid))
  const place = task.source ? goods?.details?.find(({ kwid }) => isSameId(kwid, task.source!.id)) : goods
  return { ...task, available: place?.msl ?? 0 }
}

function placeOf(row: LocationRow | ''): Place | undefined {
  return row ? { id: row.kwId!, name: row.kwName! } : undefined
}

export function oneMore(quantity: number): number {
  return accAdd(quantity, 1)
}

/** Nobody steps below 1 by accident: less than that is typed. */
export function oneLess(quantity: number): number {
  if (quantity === 0) return 0
  return quantity <= 1 ? 1 : subtr(quantity, 1)
}

export function typedQuantity(text: string, places: number): number {
  return Math.max(0, roundTo(text, places))
}

/** What the user still has to say; nothing when the task can be sent. */
export function missingIn(work: ShelfWork, { source, target, quantity }: Task): string | undefined {
  if (work.takes && !source) return '请选择下架库位'
  if (work.puts && !target) return '请选择上架库位'
  return quantity > 0 ? undefined : work.missingQuantity
}

export function taskBody(
  work: ShelfWork, { goods, warehouse, source, target, available, quantity }: Task,
): Parameters<typeof kwopreate>[0] {
  return {
    ckid: warehouse.id,
    hpid: goods.hpid,
    isallowzero: false,
    kwid: (work.takes ? source : target)!.id,
    ...work.takes && work.puts ? { movekwid: target!.id } : {},
    msl: quantity,
    nomsl: available,
    notes: '',
    opratetype: work.code,
  }
}
