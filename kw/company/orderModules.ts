import { companySetting } from './company'

/** The settings say what is switched off: "0" means in use, and so does a setting that the company never made. */
export function orderModules() {
  const isInUse = (itemID: string) => (companySetting(itemID, '全局设置') ?? '0') === '0'
  return {
    purchase: isInUse('采购订单关'),
    sale: isInUse('销售订单关'),
    requisition: isInUse('领用订单关'),
  }
}

export type OrderModules = ReturnType<typeof orderModules>

/** The kinds of order that the company works with. */
export function orderKindsInUse() {
  const { purchase, sale, requisition } = orderModules()
  const isInUse = { cg: purchase, xs: sale, ly: requisition }
  return (['cg', 'xs', 'ly'] as const).filter((kind) => isInUse[kind])
}
