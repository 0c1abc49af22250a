import { useDocumentGoods } from '@/kw/goods-lines'
import { useDraft } from '@/platform/navigation'
import type { Demand } from './demand'
import { useDemandHeader } from './useDemandHeader'

interface Opening {
  /** The demand is stored already. */
  isChange?: boolean
  /** Fills the demand, unless there is a draft. */
  load?: () => Promise<void>
}

/** What is entered of a demand, a new one or a stored one. */
export function useDemandForm(demand: Demand, { isChange = false, load }: Opening) {
  const isKept = useDraft('demand', demand)
  return {
    form: useDemandHeader(demand, { isChange, loadRecord: isKept ? undefined : load }),
    goods: useDocumentGoods(demand, () => {
      const { warehouse, project } = demand.header
      return {
        pageType: 'cgxq',
        ckid: warehouse.id || 0,
        ckName: warehouse.name,
        // Goods that are added to a stored demand get their projects there.
        projectid: isChange ? '' : project.id,
        tag: isChange ? 'modifiedDemandOrder' : undefined,
      }
    }),
  }
}
