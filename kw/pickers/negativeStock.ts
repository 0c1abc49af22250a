import { companySettings } from '@/kw/company/company'
import { t } from '@/kw/locale'
import { ask, tell } from '@/kw/locale/dialogs'

/**
 * Whether goods may leave a location. One without stock is asked about, refused or let through, as the company has set. Where nobody
 * has just chosen it, it is named.
 */
export async function mayTakeFrom({ currNum }: { currNum: number }, name?: string): Promise<boolean> {
  const about = (text: string) => name ? `${name}${t('：')}${t(text)}` : text
  const { negativeStock } = companySettings()
  if (currNum > 0 || negativeStock === 'allow') return true
  if (negativeStock === 'ask') return ask(about('当前库位库存不足,是否强制出库'))
  await tell(about('当前库位库存不足无法出库'))
  return false
}
