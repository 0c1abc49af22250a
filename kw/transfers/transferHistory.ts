/*
 * Turns the filter of the transfer list into a query to the server's history, and the answer into
 * a page of rows that the actions can judge. A filter begins with `firstFilter` and goes through
 * `historyQuery` on each load. Days that begin and end on the same date are sent as that one day
 * as well as a span.
 */
import { apptransmhistoryquery, type TransferHistoryCounts, type TransferRow } from '@/kw/api/docHistoryApi'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import type { ListStart } from '@/kw/documents/list/documentList'
import { customQuery, type CustomWish, type Days, noCustomWish, noDays } from '@/kw/documents/list/filterFields'
import { noChoice } from '@/kw/forms/formFields'
import type { ActionTransfer } from './transferActions'

/**
 * Its keys also make up the type of the filter. `firstFilter` copies only the outer level, so the
 * nested values are shared and have to be replaced, not changed in place.
 */
const emptyFilter = {
  text: '', status: 0, days: noDays, number: '', from: noChoice, to: noChoice, enteredBy: noChoice, handler: '', remark: '',
  custom: noCustomWish,
}

export interface TransferFilter extends Omit<typeof emptyFilter, 'days' | 'custom'> {
  days: Days
  custom: CustomWish
}

export type ListedTransfer = TransferRow & ActionTransfer

export function firstFilter({ status = 0, days = noDays }: ListStart): TransferFilter {
  return { ...emptyFilter, status, days }
}

export async function loadHistory(
  { isOwnOnly, partnerName }: ListStart, { page, pageSize, filter }: PageRequest<TransferFilter>,
): Promise<Page<ListedTransfer> & { counts?: TransferHistoryCounts }> {
  // A transfer has no partner whose documents could be asked for.
  if (partnerName) return { rows: [], total: 0 }
  const { resData } = (await apptransmhistoryquery({
    ...historyQuery(filter), ismydoc: isOwnOnly, pageIndex: page, pageSize,
  })).data
  // The server says once for the whole answer whether transfers are direct. Each row gets a copy,
  // as tags and actions look at one row alone. The same answer also serves as the counts.
  return { rows: resData.rows.map((row) => ({ ...row, isDirect: resData.isdirectck })), total: resData.total, counts: resData }
}

/** The filter as the server's history takes it. It wants every key, also those that no filter sets. */
function historyQuery({ status, text, number, days: { from, to }, ...filter }: TransferFilter) {
  const { custom } = filter
  return {
    status,
    complexfiled: text,
    mvdh: number,
    appointedday: from === to ? from : '',
    startmvdt: from,
    endmvdt: to,
    dbckckid: filter.from.id,
    dbrkckid: filter.to.id,
    creater: filter.enteredBy.name,
    jbr: filter.handler,
    bz: filter.remark,
    ...customQuery(custom, 'res'),
    crktimetype: 0,
  }
}
