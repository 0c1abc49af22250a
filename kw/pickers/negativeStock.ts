import { companySettings } from '@/kw/company/company'
import { ask, tell } from '@/kw/locale/dialogs'

/** Whether goods may leave a location. One without stock is asked about, refused or let through, as the company has set. */
export async function mayTakeFrom({ currNum }: { currNum: number }): Promise<boolean> {
  const { negativeStock } = companySettings()
  if (currNum > 0 || negativeStock === 'allow') return true
  if (negativeStock === 'ask') return ask('当前库位库存不足,是否强制出库')
  await tell('当前库位库存不足无法出库')
  return false
}
