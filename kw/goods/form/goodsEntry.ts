import type { GoodsRecord } from '@/kw/api/goodsApi'
import type { Id } from '@/kw/api/types'
import { isEmpty } from '@/kw/forms/customFields'
import type { Choice } from '@/kw/forms/formFields'
import type { ImageItem } from '@/kw/pictures'
import { dayOf } from '@/platform/dates'
import { plainFigure } from '@/platform/decimal'

/** What the form makes: a new item, a new one like another, or changes of one. */
export type Mode = 'add' | 'copy' | 'edit'

/** An item while it is being entered. Figures stay as they were typed. */
export interface GoodsEntry {
  hpmc: string
  ggxh: string
  /** Empty lets the server number the goods. */
  hpbm: string
  hptm: string
  category: Choice
  /** Where the first stock lies. */
  warehouse: string
  currkc: string
  kcje: string
  sccs: string
  rkckj: string
  ckckj: string
  jldw: string
  jldw2: string
  bigNum: string
  hpsx: string
  hpxx: string
  yxq: string
  bz: string
  isStartBatch: boolean
  /** By their keys `res1` to `res8`, `resf1`, `resf2`, `resd1` and `resd2`. */
  custom: Record<string, string>
}

type Prices = Pick<GoodsEntry, 'rkckj' | 'ckckj'>

export interface GoodsDraft {
  entry: GoodsEntry
  /** The prices of a stored item. They may have more places than somebody would type, and stay as they are. */
  storedPrices?: Prices
  pictures: ImageItem[]
  /** The ids of its pictures as they are stored, in their order. */
  storedPictures?: Id[]
  /** Ids of the stored pictures that were taken away. */
  removed: Id[]
  /** Set as soon as a new item is stored, so that nothing makes it a second time. */
  stored?: { hpid: Id, hpbm: string, hasPictures?: boolean }
}

/** What somebody has written about goods that the company does not keep yet. */
export type Wanted = Partial<Record<'hpmc' | 'ggxh' | 'sccs' | 'jldw', string | null>>

const CUSTOM_KEYS = ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'resd1', 'resd2'] as const
const MORE_CUSTOM_KEYS = ['res7', 'res8', 'resf1', 'resf2'] as const

export function newEntry(wanted: Wanted = {}): GoodsEntry {
  return {
    hpmc: shown(wanted.hpmc), ggxh: shown(wanted.ggxh), hpbm: '', hptm: '', category: { id: -1, name: '' },
    warehouse: '', currkc: '', kcje: '',
    sccs: shown(wanted.sccs), rkckj: '', ckckj: '', jldw: shown(wanted.jldw), jldw2: '', bigNum: '',
    hpsx: '', hpxx: '', yxq: '', bz: '', isStartBatch: false,
    custom: Object.fromEntries(CUSTOM_KEYS.map((key) => [key, ''])),
  }
}

/** A copy gets codes of its own. */
export function entryFrom(stored: GoodsRecord, mode: Mode): GoodsEntry {
  const isCopy = mode === 'copy'
  return {
    ...newEntry(stored),
    hpbm: isCopy ? '' : shown(stored.hpbm),
    hptm: isCopy ? '' : shown(stored.hptbm),
    category: { id: stored.lbid ?? -1, name: shown(stored.hplx) },
    rkckj: shown(stored.rkckj),
    ckckj: shown(stored.ckckj),
    jldw2: shown(stored.jldW2),
    bigNum: shown(stored.bigNum),
    hpsx: shown(stored.kcsx),
    hpxx: shown(stored.kcxx),
    yxq: shown(stored.yxq || ''),
    bz: shown(stored.bz),
    isStartBatch: Boolean(stored.isStartBatch),
    custom: Object.fromEntries([
      ...CUSTOM_KEYS,
      ...MORE_CUSTOM_KEYS.filter((key) => !isEmpty(stored[key])),
    ].map((key) => [key, key.startsWith('resd') ? dayOf(stored[key]) : shown(stored[key])])),
  }
}

/** Whether pictures came, went or changed places: one that came has no id yet. */
export function hasOtherPictures({ pictures, storedPictures = [] }: Pick<GoodsDraft, 'pictures' | 'storedPictures'>): boolean {
  return pictures.length !== storedPictures.length || pictures.some(({ id }, place) => id !== storedPictures[place])
}

/** Servers put stars in place of what the user may not see. */
function shown(value: unknown): string {
  const text = typeof value === 'number' ? plainFigure(value) : String(value ?? '')
  return /^\*{3,}$/.test(text) ? '' : text
}
