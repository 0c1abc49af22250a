import type { Kind } from '@/kw/documents/kinds'
import type { Path } from '@/platform/navigation'

/** The screens on which the goods of a document are chosen and reviewed, and what is said there. */
interface GoodsScreens {
  selection: Path
  cart: Path
  /** The names under which each of them announces all lines after every change. */
  selected: 'getHp' | 'getSelectGoods'
  reviewed: 'hpCar' | 'getSelectGoodsCar'
  /** What their addresses say of the kind, in words of their own. */
  query?: { pageSource: 1 | 2 }
  /** Under this key they hear of the project of the document. */
  project: 'projectid' | 'mainProjectid'
  pageSize: number
  searchHint: string
  canScan: boolean
  cartTitle: string
  cartSearchHint: string
  /** Asked before a line is deleted. */
  removal?: string
}

const general: GoodsScreens = {
  selection: '/pageB/goods/SelectGoods/SelectGoods',
  cart: '/pageB/goods/SelectGoods/goodCar/goodCar',
  selected: 'getHp', reviewed: 'hpCar', project: 'projectid', pageSize: 20,
  searchHint: '搜索货品名称/编码', canScan: true,
  cartTitle: '已选货品', cartSearchHint: '搜索货品名称、编码、规格型号',
}

const writtenOff: GoodsScreens = {
  selection: '/pageB/scrapList/scrap/scrapSelectGoods/scrapSelectGoods',
  cart: '/pageB/scrapList/scrap/scrapSelectedItem/scrapSelectedItem',
  selected: 'getSelectGoods', reviewed: 'getSelectGoodsCar', project: 'projectid', pageSize: 20,
  searchHint: '输入货品名称、编码、规格型号查询', canScan: true,
  cartTitle: '已选货品', cartSearchHint: '输入货品名称、编码、规格型号检索',
  removal: '是否删除该货品?',
}

const own: Partial<Record<Kind, GoodsScreens>> = {
  cgxq: {
    selection: '/pageA/order/procurementDemand/PurchaseNeedSelectGoods/PurchaseNeedSelectGoods',
    cart: '/pageA/order/procurementDemand/purchaseNeedSelectedItem/purchaseNeedSelectedItem',
    selected: 'getSelectGoods', reviewed: 'getSelectGoodsCar', project: 'mainProjectid', pageSize: 8,
    searchHint: '输入货品名称、编码、规格型号检索', canScan: false,
    cartTitle: '已添加货品', cartSearchHint: '输入货品名称、编码、规格型号检索',
    removal: '是否删除该货品？',
  },
  df: { ...writtenOff, query: { pageSource: 1 } },
  ds: { ...writtenOff, query: { pageSource: 2 } },
}

export function goodsScreens(kind: Kind): GoodsScreens {
  return own[kind] ?? general
}
