/*
 * Describes company settings as a title, options, a getter and a saver, so that a form can show
 * and change each in the same way. One goes through the general company settings, the other
 * through the state that `FirstStock` holds.
 */
import { editglobal } from '@/kw/api/goodsApi'
import { companySetting, refreshCompanySettings } from '@/kw/company/company'
import type { FirstStock } from './useFirstStock'

/** A setting of the company that the form of a goods can change. */
export interface GoodsSetting {
  title: string
  options: readonly { value: string, text: string }[]
  value: () => string
  save: (value: string) => Promise<void>
}

/**
 * Reading and saving share these names, so both address the same setting.
 */
const NAMES = { gid: '全局设置', itemID: '货品名称不允许重复' }

/** What the server does with a goods whose name exists. */
export const repeatedNames: GoodsSetting = {
  title: '添加货品时，是否允许重复',
  options: [
    { value: '1', text: '允许重复' },
    { value: '2', text: '货品名称重复时，禁止添加' },
    { value: '3', text: '货品名称+规格型号重复时，禁止添加' },
    { value: '4', text: '货品名称重复时，提示用户但允许添加' },
    { value: '5', text: '货品名称+规格型号重复时，提示用户但允许添加' },
  ],
  // A setting without a value counts as 1, which allows repeated names.
  value: () => companySetting(NAMES.itemID, NAMES.gid) || '1',
  // `value` reads the company settings, hence the refresh after the edit; a rejected edit skips
  // it.
  async save(itemV) {
    await editglobal([{ ...NAMES, itemV }])
    await refreshCompanySettings()
  },
}

export function firstStockSetting(firstStock: FirstStock): GoodsSetting {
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
