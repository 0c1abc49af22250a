import type { UserProfile } from '@/kw/api/session'
import type { CompanySettings } from '@/kw/company/company'
import { seesStock } from '@/kw/company/rights'
import { availableBesideStock, budget, type Goods, type LabelledFigure, seesReferencePrice, stockFigure } from '@/kw/goods-lines'
import type { ConversionKind } from './conversionKinds'

/** What a card says of an item while a demand is converted; nobody has to know a price for a transfer. */
export function goodsFacts(kind: ConversionKind, company: CompanySettings, profile: UserProfile) {
  const seesPrice = kind === 'cg' && seesReferencePrice('in', profile)
  return (goods: Goods) => ({
    figures: [
      ...seesPrice && goods.rkckj ? [{ label: '入库参考价', value: goods.rkckj }] : [],
      ...goods.hpxx ? [{ label: '库存下限', value: goods.hpxx }] : [],
      ...budget(goods),
    ] as LabelledFigure[],
    stock: stockFigure(goods.kcsl, seesStock(profile)),
    unit: goods.jldw,
    availableStock: availableBesideStock(goods, kind, company, profile),
  })
}
