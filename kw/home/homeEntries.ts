/*
 * Describes the home screen as data: four sections of entries, each with a caption, an icon and a
 * target. The conditions are only declared here. `needs` names a company function, and `pageName`
 * is what `hiddenEntries` compares with the choices kept on the device. Some entries share a
 * screen and differ by query, such as `pageType=rk` for 入库 and `pageType=ck` for 出库, so the query
 * belongs to the target and must be kept.
 */
import {
  ClipboardList, Factory, Files, Headset, LayersMinus, LayersPlus, Monitor, NotebookPen, NotebookText, PackagePlus,
  PackageSearch, PackageX, ReceiptText, Replace, ScanBarcode, ScanLine, ScrollText, Settings, ShelvingUnit,
  SlidersHorizontal, ToggleRight, Trash, UserRoundCog, UserRoundPlus, UsersRound,
} from '@lucide/vue'
import type { Component } from 'vue'
import { functionIcons } from '@/kw/components/functionIcons'
import type { Functions } from '@/kw/company/functionsInUse'
import type { ScreenAddress } from '@/platform/navigation'

/**
 * These names are also storage keys: `storedFlags` reads the hidden flags of a section under its
 * bare name, so renaming one loses what users have chosen. `set` is the exception, since
 * `hiddenEntries` reports its entries as shown whatever is stored.
 */
export type SectionName = 'stock' | 'order' | 'customer' | 'set'

/**
 * Entries may be reordered freely, because stored flags follow the order of `hideable` and are
 * found by `pageName`: `pd` is place 1 there, wherever it stands here. A `pageName` that
 * `hideable` lacks, such as `rk`, falls back to `hideIcon` in the stored menu. Without a
 * `pageName`, as with 扫一扫, an entry counts as shown. The key need not be unique: two entries under
 * `set` use `paramSetting`.
 */
export interface HomeEntry {
  /**
   * The caption in its source language; this table does not pass it through `t`.
   */
  name: string
  icon: Component
  /**
   * `'scancode'` takes the place of an address for 扫一扫, so code that opens an entry must tell it
   * apart before treating the value as a screen.
   */
  url: ScreenAddress | 'scancode'
  /** Work of every hour, which a thumb should find first. */
  isMain?: true
  /** Under this key the device remembers that the user has hidden the entry. */
  pageName?: string
  /** What the company must have switched on. */
  needs?: keyof Functions
}

/** Everything that the home screen offers, as it stands there. For whom, `kw/routes.ts` says. */
export const homeEntries: Record<SectionName, HomeEntry[]> = {
  stock: [
    { name: '新增货品', icon: PackagePlus, url: '/pageB/goods/add-goods/add-goods?pageName=homeIndex', pageName: 'addhp' },
    { name: '扫一扫', icon: ScanLine, url: 'scancode', isMain: true },
    { name: '单据列表', icon: Files, url: '/pageC/docList/docList', pageName: 'docList' },
    { name: '库存查询', icon: PackageSearch, url: '/pageB/InventoryQuery/InventoryQuery', pageName: 'kc' },
    { name: '入库', icon: functionIcons.stockIn, url: '/pageC/addCkRk/addCkRk?pageType=rk', pageName: 'rk', isMain: true },
    { name: '出库', icon: functionIcons.stockOut, url: '/pageC/addCkRk/addCkRk?pageType=ck', pageName: 'ck', isMain: true },
    { name: '盘点', icon: functionIcons.stockCount, url: '/pageC/addNewCheck/addNewCheck', pageName: 'pd' },
    { name: '调拨', icon: functionIcons.transfer, url: '/pageC/Transfer/Transfer', pageName: 'db' },
    { name: '序列号查询', icon: ScanBarcode, url: '/pageB/SerialNumQuery/SerialNumQuery', pageName: 'SerialNumQuery', needs: 'serialNumbers' },
    { name: '固定资产', icon: Monitor, url: '/pageA/material/material', pageName: 'material', needs: 'fixedAssets' },
    { name: '库位一览', icon: ShelvingUnit, url: '/pageA/KWBrowse/KWBrowse', pageName: 'kw', needs: 'locations' },
    { name: '上架', icon: LayersPlus, url: '/pageA/ground/ground', pageName: 'sj', needs: 'locations' },
    { name: '下架', icon: LayersMinus, url: '/pageA/undercarriage/undercarriage', pageName: 'xj', needs: 'locations' },
    { name: '移库', icon: Replace, url: '/pageA/shiftPark/shiftPark', pageName: 'yk', needs: 'locations' },
    { name: '报废', icon: Trash, url: '/pageB/scrapList/scrapList?pageSource=1', pageName: 'bf', needs: 'scrapping' },
    { name: '报损', icon: PackageX, url: '/pageB/scrapList/scrapList?pageSource=2', pageName: 'bs', needs: 'lossReports' },
  ],
  order: [
    { name: '采购', icon: functionIcons.purchase, url: '/pageA/order/purchase/purchase', pageName: 'cg', needs: 'purchase' },
    { name: '采购单列表', icon: ReceiptText, url: '/pageA/order/purchaseList/purchaseList', pageName: 'cgList', needs: 'purchase' },
    { name: '销售', icon: functionIcons.sale, url: '/pageA/order/sale/sale', pageName: 'xs', needs: 'sale' },
    { name: '销售单列表', icon: ScrollText, url: '/pageA/order/saleList/saleList', pageName: 'xsList', needs: 'sale' },
    { name: '领用申请', icon: functionIcons.requisition, url: '/pageA/order/claim/claim', pageName: 'ly', needs: 'requisition' },
    { name: '领用单列表', icon: ClipboardList, url: '/pageA/order/claimList/claimList', pageName: 'lyList', needs: 'requisition' },
    { name: '采购需求', icon: functionIcons.purchaseDemand, url: '/pageA/order/procurementDemand/procurementDemand', pageName: 'cgxq', needs: 'purchaseDemands' },
    { name: '采购需求列表', icon: NotebookText, url: '/pageA/order/procurementDemandList/procurementDemandList', pageName: 'cgxqList', needs: 'purchaseDemands' },
  ],
  customer: [
    { name: '客户', icon: UsersRound, url: '/pageB/dw/dw?pageType=0&isIndex=true', pageName: 'kh' },
    { name: '供应商', icon: Factory, url: '/pageB/dw/dw?pageType=1&isIndex=true', pageName: 'gys' },
    { name: '拜访记录', icon: NotebookPen, url: '/pageB/dw/addVisitRecord/addVisitRecord?pageType=add' },
    { name: '添加', icon: UserRoundPlus, url: '/pageB/dw/addCompany/addCompany?pageType=addCompany', pageName: 'addDw' },
  ],
  set: [
    { name: '用户管理', icon: UserRoundCog, url: '/pageA/userManage/userManage', pageName: 'userManage' },
    { name: '参数设置', icon: SlidersHorizontal, url: '/pageB/paramSetting/paramSetting', pageName: 'paramSetting' },
    { name: '系统设置', icon: Settings, url: '/pageD/SystemSetting/SystemSetting', pageName: 'paramSetting' },
    { name: '功能开关', icon: ToggleRight, url: '/pageC/functionSwitch/functionSwitch', pageName: 'functionSwitch' },
    { name: '官方客服', icon: Headset, url: '/pageC/customer/customer', pageName: 'kf' },
  ],
}
