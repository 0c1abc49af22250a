/*
 * Keeps the filter of the demand list and translates it for the server. `emptyFilter` gives both
 * the starting values and the type, `firstFilter` lays over it what the screen was opened with,
 * and `loadDemands` sends the result together with the page.
 */
import { apprequireorderquery, type DemandCounts, type DemandRow, type DemandStatus } from '@/kw/api/generalApi'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { type Days, noDays } from '@/kw/documents/list/filterFields'
import { openedDays } from '@/kw/documents/listedDay'
import { noChoice } from '@/kw/forms/formFields'
import type { Query } from '@/platform/navigation'

/**
 * Spreading copies only the outer object, so filters share `noChoice` and `noDays`: replace these
 * values, never change them in place.
 */
export const emptyFilter = {
  text: '', status: 0 as DemandStatus | 0, days: noDays as Days, warehouse: noChoice, department: noChoice, number: '',
  enteredBy: noChoice, wantedBy: noDays as Days, remark: '',
}

export type DemandFilter = typeof emptyFilter

export function firstFilter(query: Query): DemandFilter {
  // Without a status in the query the filter starts at 0, which is all of them.
  return { ...emptyFilter, status: (query.number('status') ?? 0) as DemandFilter['status'], days: openedDays(query) }
}

export async function loadDemands(
  { page, pageSize, filter }: PageRequest<DemandFilter>,
): Promise<Page<DemandRow> & { counts?: DemandCounts }> {
  const { resData } = (await apprequireorderquery({ ...demandQuery(filter), pageindex: page, pagesize: pageSize })).data
  // The counts lie under `data` of the same reply, so rows and chips need one request.
  return { ...resData, counts: resData.data }
}

/** The filter as the server takes it. It wants every key, also those that no filter sets. */
export function demandQuery({ text, status, days, warehouse, department, number, enteredBy, wantedBy, remark }: DemandFilter) {
  return {
    complexFlied: text,
    ckid: warehouse.id,
    depId: department.id,
    orderIndex: number,
    requireDateType: '',
    requireStartTime: wantedBy.from,
    requireEndTime: wantedBy.to,
    modifytime: '',
    isapp: true,
    startCreateTime: days.from,
    endCreateTime: days.to,
    creater: enteredBy.name,
    purchaeRequireStatus: status,
    isExport: false,
    mnote: remark,
  }
}
