import { accessTo } from '@/kw/access'
import type { UserProfile } from '@/kw/api/session'
import type { Functions } from '@/kw/company/functionsInUse'
import { mayOpen, showsOwnOnly } from '@/kw/company/rights'
import type { MenuList } from './hiddenEntries'
import { type HomeEntry, homeEntries, type SectionName } from './homeEntries'

interface GridEntry extends HomeEntry {
  /** The user may open it. */
  right: boolean
  /** The user has taken it off his home screen. */
  hideIcon: boolean
}

export type HomeGrid = Record<SectionName, GridEntry[]>

interface HomeSection {
  name: SectionName
  title: string
  entries: GridEntry[]
}

export const sectionTitles: Record<SectionName, string> = {
  stock: '库存管理', order: '订单管理', customer: '客户管理', set: '设置',
}

/** One colour for each section, so that a thumb finds it without reading. */
export const sectionTones = { stock: 'accent', order: 'info', customer: 'good', set: 'plain' } as const

const sectionNames = Object.keys(sectionTitles) as SectionName[]

type IsHidden = (section: SectionName, pageName?: string) => boolean

export function homeGrid(user: UserProfile, functions: Functions, isHidden: IsHidden): HomeGrid {
  const entriesOf = (section: SectionName) => homeEntries[section].map((entry) => ({
    ...entry,
    url: entry.url !== 'scancode' && showsOwnOnly(accessTo(entry.url), user) ? `${entry.url}?onlyApply=true` : entry.url,
    right: isOffered(entry, user, functions),
    hideIcon: isHidden(section, entry.pageName),
  }))
  return Object.fromEntries(sectionNames.map((name) => [name, entriesOf(name)])) as HomeGrid
}

/** The user may open it, and his company uses it. */
export function isOffered({ url, needs }: Pick<HomeEntry, 'url' | 'needs'>, user: UserProfile, functions: Functions): boolean {
  return (url === 'scancode' || mayOpen(accessTo(url), user)) && (!needs || functions[needs])
}

/** What is drawn. A section may stay without entries. */
export function shownSections(grid: HomeGrid, functions: Functions): HomeSection[] {
  const isHidden = (pageName: string) => grid.customer.some((entry) => entry.pageName === pageName && entry.hideIcon)
  const isShown: Record<SectionName, boolean> = {
    stock: true,
    order: (functions.purchase || functions.sale || functions.requisition) && grid.order.some(({ hideIcon }) => !hideIcon),
    customer: !(isHidden('kh') && isHidden('gys')),
    set: true,
  }
  return sectionNames.filter((name) => isShown[name]).map((name) => ({
    name,
    title: sectionTitles[name],
    entries: grid[name].filter(({ right, hideIcon }) => right && !hideIcon),
  }))
}

/** The grid without its pictures, as the screen that manages it gets it. */
export function menuListOf(grid: HomeGrid): MenuList {
  return Object.fromEntries(sectionNames.map((section) => [
    section,
    grid[section].map(({ name, url, pageName, right, hideIcon }) => ({ name, url, pageName, right, hideIcon })),
  ]))
}
