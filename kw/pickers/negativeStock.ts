import { companySettings } from '@/kw/components/company'
import { t } from '@/kw/locale'
import { showModal } from '@/platform/feedback'

/** Whether goods may leave a location. One without stock is asked about, refused or let through, as the company has set. */
export async function mayTakeFrom({ currNum }: { currNum: number }): Promise<boolean> {
  const { negativeStock } = companySettings()
  if (currNum > 0 || negativeStock === 'allow') return true
  const isAllowed = negativeStock === 'ask'
  const isConfirmed = await showModal({
    title: t('提示'),
    content: t(isAllowed ? '当前库位库存不足,是否强制出库' : '当前库位库存不足无法出库'),
    showCancel: isAllowed,
  })
  return isAllowed && isConfirmed
}
