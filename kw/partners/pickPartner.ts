import { openPicker } from '@/platform/navigation'
import type { PartnerRow } from '@/kw/api/goodsApi'

/** Begins with customers (0) or suppliers (1). The empty text stands for "none"; nothing when the user went back. */
export function pickPartner(pageType: 0 | 1): Promise<PartnerRow | '' | undefined> {
  return openPicker('getDw', '/pageB/dw/dw', { pageType, isIndex: false })
}
