import { type LocationRow, querykwselect } from '@/kw/api/locationPickerApi'
import type { ShelfQuestion } from '@/kw/components/pick'
import type { PickerRequest } from '@/kw/components/pickerRequest'
import type { Page } from '@/kw/components/usePagedList'

interface Wishes {
  /** The name comes from a label; what somebody types may be a part of one. */
  isScanned: boolean
  sort?: { sortfiled: string, sortrule: string }
  isInStock?: boolean
}

/** The storage locations of a warehouse, with what each holds of one item. */
export async function loadShelfLocations(
  { ckid, hpid, pageName }: ShelfQuestion,
  { page, pageSize, filter: { text } }: PickerRequest,
  { isScanned, sort, isInStock = false }: Wishes,
): Promise<Page<LocationRow>> {
  const { data } = await querykwselect({
    kwOprateType: pageName === 'sj' ? 0 : 1,
    ckid,
    hpid,
    kwname: text,
    pageindex: page,
    pagesize: pageSize,
    isscan: isScanned,
    ...sort ?? { sortfiled: 'kwName', sortrule: '' },
    isInStock,
    isShowStopKws: false,
  })
  return data.resData
}

/** The location that a label means; nothing where somebody has to choose. */
export async function findLabelled(question: ShelfQuestion, label: string): Promise<LocationRow | undefined> {
  const { rows } = await loadShelfLocations(question, { page: 1, pageSize: 20, filter: { text: label } }, { isScanned: true })
  return rows.length === 1 && rows[0]!.kwName === label ? rows[0] : undefined
}
