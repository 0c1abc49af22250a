/*
 * Lists the analyses on offer as sections of titled links, in display order. Several links share a
 * screen and differ only in `pageType`: the summary screen is opened with `ck`, `cg` and `xs`. The
 * data carries conditions but does not apply them; whoever shows the sections has to check
 * `module`.
 */
import {
  CalendarClock, ChartColumn, ChartLine, Hourglass, ListOrdered, PackageX, ReceiptText, Users,
} from '@lucide/vue'
import type { Component } from 'vue'
import type { OrderModules } from '@/kw/company/orderModules'
import type { ScreenAddress } from '@/platform/navigation'

/**
 * A condition covers the whole section, so an entry that depends on other orders needs a section
 * of its own.
 */
interface AnalysisSection {
  title: string
  /** Only while the company uses these orders. */
  module?: keyof OrderModules
  /**
   * Titles repeat between sections, such as 货品排行 under both 出库分析 and 销售分析; the `url` with its
   * query is what tells two entries apart.
   */
  entries: { title: string, icon: Component, url: ScreenAddress }[]
}

export const analysisSections: AnalysisSection[] = [
  {
    title: '商品分析',
    entries: [
      { title: '滞留时长分析', icon: Hourglass, url: '/pageC/OutStatistics/OutStatistics' },
      { title: '长期无出库', icon: PackageX, url: '/pageC/NoOutStatistics/NoOutStatistics' },
      { title: '有效期过期分析', icon: CalendarClock, url: '/pageC/OutDate/OutDate' },
      { title: '出入库明细', icon: ReceiptText, url: '/pageA/crkOrderInfo/crkOrderInfo' },
    ],
  },
  {
    title: '出库分析',
    entries: [
      { title: '出库汇总', icon: ChartLine, url: '/pageC/chartSummary/chartSummary?pageType=ck' },
      { title: '货品排行', icon: ListOrdered, url: '/pageC/CkGoodVolume/CkGoodVolume?pageType=ck' },
      { title: '客户排行', icon: Users, url: '/pageC/customVolume/customVolume?pageType=ck' },
    ],
  },
  {
    title: '采购分析',
    module: 'purchase',
    entries: [{ title: '采购入库汇总', icon: ChartColumn, url: '/pageC/chartSummary/chartSummary?pageType=cg' }],
  },
  {
    title: '销售分析',
    module: 'sale',
    entries: [
      { title: '销售汇总', icon: ChartLine, url: '/pageC/chartSummary/chartSummary?pageType=xs' },
      { title: '货品排行', icon: ListOrdered, url: '/pageC/CkGoodVolume/CkGoodVolume?pageType=xs' },
      { title: '客户排行', icon: Users, url: '/pageC/customVolume/customVolume?pageType=xs' },
    ],
  },
]
