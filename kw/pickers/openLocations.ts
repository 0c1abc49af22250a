import { openPicker } from '@/platform/navigation'
import type { LocationStockRow } from './answers'

interface LocationQuestion {
  ckid: number | string
  hpid: number | string
  /** The kind of document: `rk`, `ck`, `pd` … */
  pageType: string
  pageTag?: 'hpChoose' | ''
  /** The quantity of the line, to be spread over locations when an order is carried out or a transfer confirmed. */
  HpDetailMsl?: number | string | null
  isExecute?: boolean
  /** False: the spread must make up exactly the quantity of the line. */
  isEditMsl?: boolean
  /** The locations chosen so far. */
  kws?: LocationStockRow[]
}

const ROUTE = '/pageB/componentPage/selectKw/selectKw'

/** Whether the quantity is spread over locations; otherwise one location is chosen for all of it. */
export function spreadsQuantity(
  { pageTag, isExecute, pageType }: { pageTag?: string, isExecute?: boolean, pageType: string },
): boolean {
  return pageTag === 'hpChoose' && isExecute === true && (pageType === 'ck' || pageType === 'rk')
}

/** The chosen locations of a line, each with its quantity in `msls`; nothing when the user went back. */
export async function openLocations(question: LocationQuestion): Promise<LocationStockRow[] | undefined> {
  if (spreadsQuantity(question)) return openPicker('multkw', ROUTE, { ...question })
  const location = await openPicker('gethpKw', ROUTE, { ...question })
  return location && [location]
}
