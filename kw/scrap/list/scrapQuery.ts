/*
 * Turns the list's filter into a request and the answer into a page. `loadScraps` adds paging to
 * what `scrapQuery` builds and sends it with the request of the given kind.
 */
import type { ScrapCounts, ScrapRow, ScrapStatus } from '@/kw/api/scrapApi'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { type Days, noDays } from '@/kw/documents/list/filterFields'
import { noChoice } from '@/kw/forms/formFields'
import { type ScrapKind, scrapKinds } from '../scrapKinds'

/**
 * The starting filter, from which `ScrapFilter` is derived: a field added here belongs to the type
 * as well. The casts widen values that would otherwise be typed too narrowly. Status 0 stands for
 * all.
 */
export const emptyFilter = {
  text: '', status: 0 as ScrapStatus | 0, days: noDays as Days, scrapWarehouse: noChoice, number: '', enteredBy: noChoice,
  department: noChoice, source: noChoice, warehouse: noChoice, holder: noChoice, reason: noChoice, remark: '',
}

export type ScrapFilter = typeof emptyFilter

export async function loadScraps(
  kind: ScrapKind, isRequisitioner: boolean, { page, pageSize, filter }: PageRequest<ScrapFilter>,
): Promise<Page<ScrapRow> & { counts?: ScrapCounts }> {
  const { resData } = (await scrapKinds[kind].list({
    ...scrapQuery(filter, isRequisitioner), pageindex: page, pagesize: pageSize,
  })).data
  // The counters come nested in `data`, beside the rows. If they are missing, the empty object
  // makes the chips show 0.
  return { ...resData, counts: resData.data ?? {} }
}

/** The filter as the server takes it: a warehouse or a person narrows the list only beside its own source. */
export function scrapQuery(filter: ScrapFilter, isRequisitioner: boolean) {
  // A warehouse chosen under source 2 stays in the filter when the source changes to 1, but is
  // then sent as an empty string.
  const { days, source } = filter
  return {
    orderIndex: filter.number,
    orderIndexOrLrr: filter.text,
    beginTime: days.from,
    endTime: days.to,
    status: filter.status || '',
    orgin: source.id,
    ckid: filter.scrapWarehouse.id,
    lrr: filter.enteredBy.name,
    departmentId: filter.department.id,
    orginCkId: source.id === 2 ? filter.warehouse.id : '',
    lyMan: source.id === 1 ? filter.holder.name : '',
    reason: filter.reason.name,
    note: filter.remark,
    isApp: true,
    ...isRequisitioner && { isMyDoc: true, isPublic: true },
  }
}
