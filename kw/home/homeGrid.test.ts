// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest'
import { knowScreens } from '@/kw/access'
import type { UserProfile } from '@/kw/api/session'
import type { GlobalSettingRow } from '@/kw/api/types'
import { store } from '@/platform/storage'
import { functionsInUse } from '@/kw/company/functionsInUse'
// eslint-disable-next-line no-restricted-imports -- The grid is only as right as the table to which it leads.
import { routes } from '@/kw/routes'
import { hiddenEntries, storeHidden } from './hiddenEntries'
import { homeGrid, shownSections } from './homeGrid'

// Runs once when the module loads, before any case has homeGrid ask accessTo about an address.
knowScreens(routes)

/**
 * Builds a rights text of 240 places counted from zero: rightsText(10) is all '0' but for a '1' at
 * index 10. Without arguments it refuses everything, which is not the same as an empty text: 单据列表
 * is offered for '' but not for 240 zeros.
 */
const rightsText = (...granted: number[]) =>
  Array.from({ length: 240 }, (_, place) => (granted.includes(place) ? '1' : '0')).join('')

const everything: UserProfile = { isStartPurRequrie: true, isLchgl: 1, isstratkw: 1 }
const setting = (itemID: string, itemV: string, gid = '全局设置'): GlobalSettingRow => ({ gid, itemID, itemV })

interface Case { rights?: string, profile?: UserProfile, settings?: GlobalSettingRow[] }

/**
 * Runs the same chain as the screen. Profile and settings reach functionsInUse through storage, so
 * they must be stored before it is called; the settings are stored as JSON text. The user given to
 * homeGrid carries only the rights. Hidden flags are not touched here, so a case stores them
 * itself beforehand.
 */
function draw({ rights = rightsText(), profile = {}, settings = [] }: Case) {
  store('profile', profile)
  store('queryglobal', JSON.stringify(settings))
  const functions = functionsInUse()
  return shownSections(homeGrid({ rights }, functions, hiddenEntries()), functions)
}

const names = (given: Case) => draw(given).flatMap(({ entries }) => entries.map(({ name }) => name))

// draw overwrites the profile and the settings but not the hidden flags, which would otherwise
// leak into the next case.
beforeEach(() => localStorage.clear())

describe('what the home screen offers', () => {
  it('is open to everybody only where no right and no setting rules', () => {
    // These have to be switched off explicitly: with no settings at all, 报废 and 序列号查询 show even
    // without a right.
    const off = [setting('报废管理', '0'), setting('报损管理', '0'), setting('0', '', '是否启用序列号')]
    expect(names({ settings: off })).toEqual(['扫一扫', '拜访记录', '官方客服'])
  })

  // Each row gives a state that offers the entry and one that does not. The second 采购单列表 state
  // holds more rights than the first and still fails, because the switched-off module outweighs
  // them.
  it.each<[entry: string, given: Case, without: Case]>([
    ['新增货品', { rights: rightsText(10) }, {}],
    ['单据列表', { rights: rightsText(46) }, {}],
    ['单据列表', { rights: '' }, {}],
    ['盘点', { rights: rightsText(51) }, { rights: rightsText(50) }],
    ['序列号查询', {}, { settings: [setting('0', '', '是否启用序列号')] }],
    ['固定资产', { profile: { isLchgl: 1 } }, { profile: { isLchgl: 0 } }],
    ['移库', { profile: everything }, {}],
    ['报废', {}, { settings: [setting('报废管理', '0')] }],
    ['报损', { settings: [setting('报损管理', '1')] }, { settings: [setting('报损管理', '0')] }],
    ['采购', { rights: rightsText(70) }, { rights: rightsText(70), settings: [setting('采购订单关', '1')] }],
    ['采购单列表', { rights: rightsText(71) }, { rights: rightsText(71, 72), settings: [setting('采购订单关', '1')] }],
    ['销售单列表', { rights: rightsText(82) }, { rights: rightsText(80) }],
    ['领用申请', { rights: rightsText(90), settings: [setting('领用订单关', '0')] }, {}],
    ['采购需求', { rights: rightsText(187), profile: everything }, { rights: rightsText(187) }],
    ['添加', { rights: rightsText(26) }, { rights: '' }],
    ['功能开关', { rights: rightsText(1) }, { rights: rightsText(0) }],
  ])('%s', (entry, given, without) => {
    expect(names(given)).toContain(entry)
    expect(names(without)).not.toContain(entry)
  })

  it.each([
    ['the own orders', [71], '/pageA/order/purchaseList/purchaseList?onlyApply=true'],
    ['all orders', [71, 72], '/pageA/order/purchaseList/purchaseList'],
  ])('opens the list of %s', (_, rights, url) => {
    const order = draw({ rights: rightsText(...rights) }).find(({ name }) => name === 'order')
    // Comparing the whole list also proves that right 71 opens nothing else in this section.
    expect(order?.entries.map((entry) => entry.url)).toEqual([url])
  })

  it('has no orders where all three kinds are switched off', () => {
    const settings = ['采购订单关', '销售订单关', '领用订单关'].map((itemID) => setting(itemID, '1'))
    // Right 187 and the profile would still offer 采购需求, but shownSections drops the whole section
    // once purchase, sale and requisition are all off.
    expect(draw({ settings, rights: rightsText(187), profile: everything }).map(({ title }) => title))
      .toEqual(['库存管理', '客户管理', '设置'])
  })
})

describe('what the user has hidden', () => {
  // Every right is granted, so the entries checked below can only be missing because they were
  // hidden.
  const all: Case = { rights: '1'.repeat(240), profile: everything }

  it('follows the flags in their order; a short list hides nothing beyond its end', () => {
    store('stock', [true, false, false, false, true])
    const shown = names(all)
    expect(shown).not.toContain('库存查询')
    expect(shown).not.toContain('库位一览')
    expect(shown).toEqual(expect.arrayContaining(['盘点', '固定资产', '上架', '下架', '移库']))
  })

  it('is shown again when its flag says so, whatever the stored grid holds', () => {
    const menu = { stock: [{ name: '盘点', url: '', pageName: 'pd', hideIcon: true }] }
    store('tempMenuList', menu)
    expect(names(all)).not.toContain('盘点')
    // The menu is handed over with hideIcon still true, so 盘点 comes back because of the empty flag
    // list and not because of a changed menu.
    storeHidden(menu, { stock: [], order: [], customer: [] })
    expect(names(all)).toContain('盘点')
  })

  it('takes the customers away as a whole once both kinds are hidden', () => {
    store('customer', [true, false])
    expect(names(all)).toContain('拜访记录')
    store('customer', [true, true])
    // 拜访记录 was never hidden itself; it goes because its section goes.
    expect(draw(all).map(({ name }) => name)).toEqual(['stock', 'order', 'set'])
  })

  // Values of the wrong type must count as nothing hidden instead of breaking the home screen.
  it('survives unreadable values', () => {
    store('stock', 'nonsense')
    store('tempMenuList', { order: 5, stock: [null] })
    expect(names(all)).toContain('库存查询')
  })
})
