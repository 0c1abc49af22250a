/*
 * Offers the first stock permission as a two-way choice that reads its value when asked and saves
 * through `allow`.
 */
import type { Choosable } from '@/kw/company/systemSettings'
import type { FirstStock } from './useFirstStock'

export function firstStockSetting(firstStock: FirstStock): Choosable {
  return {
    title: '添加货品时是否允许填写初始库存',
    options: [
      { value: '1', text: '允许' },
      { value: '0', text: '不允许（无法填写初始库存和库存金额）' },
    ],
    value: () => firstStock.setting.value,
    save: firstStock.allow,
  }
}
