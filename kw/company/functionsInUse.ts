import { readProfile } from '@/kw/api/session'
import { companySetting, companySettings } from './company'
import { orderModules } from './orderModules'

/** What the company works with, by its settings and the flags of the signed-in user's profile. */
export function functionsInUse() {
  const profile = readProfile()
  const isOn = (itemID: string) => (companySetting(itemID, '全局设置') ?? '1') === '1'
  return {
    ...orderModules(),
    scrapping: isOn('报废管理'),
    lossReports: isOn('报损管理'),
    serialNumbers: companySettings().hasSerialNumbers,
    purchaseDemands: Boolean(profile.isStartPurRequrie),
    fixedAssets: Boolean(profile.isLchgl),
    locations: Boolean(profile.isstratkw),
  }
}

export type Functions = ReturnType<typeof functionsInUse>
