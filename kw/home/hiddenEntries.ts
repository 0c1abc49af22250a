import { readStored, store } from '@/platform/storage'
import type { SectionName } from './homeEntries'

/** What a user can hide. The device keeps one list of flags for each section, in this order. */
export const hideable = {
  stock: ['kc', 'pd', 'db', 'material', 'kw', 'sj', 'xj', 'yk'],
  order: ['cg', 'xs', 'ly', 'cgList', 'xsList', 'lyList'],
  customer: ['kh', 'gys'],
}

export type HideableSection = keyof typeof hideable
export type HiddenFlags = Record<HideableSection, boolean[]>

/** The grid as it is handed over and kept: plain records. */
interface MenuEntry {
  name: string
  url: string
  pageName?: string
  right?: boolean
  hideIcon?: boolean
}

export type MenuList = Partial<Record<SectionName, MenuEntry[]>>

/** True = hidden, false = shown; nothing where the user has never chosen. */
export function storedFlags(section: HideableSection): boolean[] | undefined {
  const flags = readStored<unknown>(section)
  return Array.isArray(flags) ? hideable[section].map((_, place) => flags[place] === true) : undefined
}

/** Tells which entries the user has hidden on this device. */
export function hiddenEntries(): (section: SectionName, pageName?: string) => boolean {
  const menu = readStored<MenuList>('tempMenuList')
  const flags = { stock: storedFlags('stock'), order: storedFlags('order'), customer: storedFlags('customer'), set: undefined }
  return (section, pageName) => {
    if (!pageName || section === 'set') return false
    const flag = flags[section]?.[hideable[section].indexOf(pageName)]
    const entries = menu?.[section]
    return flag ?? (Array.isArray(entries) && entries.some((entry) => entry?.pageName === pageName && entry.hideIcon === true))
  }
}

export function storeHidden(menu: MenuList, flags: HiddenFlags): void {
  store('tempMenuList', menu)
  for (const [section, list] of Object.entries(flags)) store(section, list)
}
