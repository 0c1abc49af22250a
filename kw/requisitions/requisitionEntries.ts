/*
 * Lists, as plain data, what the home screen of a requisition account offers. The order matters: a
 * record entry has to come directly after the entry it belongs to, because `isRecord` refers to
 * the one before it. Such a pair names the same condition in `needs`, so that both appear or
 * vanish together.
 */
import { ClipboardList, Monitor, NotebookText, PackageSearch, PackageX, ReceiptText, Trash } from '@lucide/vue'
import { functionIcons } from '@/kw/components/functionIcons'
import type { HomeEntry } from '@/kw/home'
import type { ScreenAddress } from '@/platform/navigation'

interface RequisitionEntry extends Pick<HomeEntry, 'name' | 'icon' | 'needs'> {
  /**
   * The query belongs to the address. 报废 and 报损 open the same two screens, and only `pageSource`,
   * 1 or 2, tells them apart.
   */
  url: ScreenAddress
  /** Shows what has become of the entry before it, beside which it stands. */
  isRecord?: true
}

/** All that an account for requisitions can have, as it stands on its home screen. */
export const requisitionEntries: RequisitionEntry[] = [
  { name: '货品信息', icon: PackageSearch, url: '/pageA/publicGoods/publicGoods?isLy=true' },
  { name: '领用申请', icon: functionIcons.requisition, url: '/pageA/order/claim/claim?isLy=true' },
  { name: '领用记录', icon: ClipboardList, url: '/pageA/order/claimList/claimList?isLy=true', isRecord: true },
  { name: '采购需求', icon: functionIcons.purchaseDemand, url: '/pageA/order/procurementDemand/procurementDemand?isLy=true', needs: 'purchaseDemands' },
  { name: '采购需求记录', icon: NotebookText, url: '/pageA/order/procurementDemandList/procurementDemandList?isLy=true', needs: 'purchaseDemands', isRecord: true },
  { name: '报废申请', icon: Trash, url: '/pageB/scrapList/scrap/scrap?isLy=true&pageSource=1', needs: 'scrapping' },
  { name: '报废记录', icon: ReceiptText, url: '/pageB/scrapList/scrapList?isLy=true&pageSource=1', needs: 'scrapping', isRecord: true },
  { name: '报损申请', icon: PackageX, url: '/pageB/scrapList/scrap/scrap?isLy=true&pageSource=2', needs: 'lossReports' },
  { name: '报损记录', icon: ReceiptText, url: '/pageB/scrapList/scrapList?isLy=true&pageSource=2', needs: 'lossReports', isRecord: true },
  { name: '我的物资', icon: Monitor, url: '/pageA/material/material?isLy=true' },
]
