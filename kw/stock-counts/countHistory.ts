/*
 * Loads one page of earlier stock counts. The filter is translated by `historyQuery` into the
 * names the server uses, then joined with the paging and with whether only the user's own counts
 * are wanted. A start with a partner is answered with an empty page and sends no request.
 */
import { apppdhistoryquery, type StockCountRow } from '@/kw/api/docHistoryApi'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import type { ListStart } from '@/kw/documents/list/documentList'
import { type Days, noDays } from '@/kw/documents/list/filterFields'
import { noChoice } from '@/kw/forms/formFields'

export const emptyFilter = { text: '', days: noDays, number: '', warehouse: noChoice, enteredBy: noChoice, handler: '', remark: '' }

/**
 * A field added to `emptyFilter` joins this type by itself; only `days` has its type from
 * elsewhere.
 */
export interface CountFilter extends Omit<typeof emptyFilter, 'days'> {
  days: Days
}

export async function loadHistory(
  { isOwnOnly, partnerName }: ListStart, { page, pageSize, filter }: PageRequest<CountFilter>,
): Promise<Page<StockCountRow>> {
  // A count has no partner whose documents could be asked for.
  if (partnerName) return { rows: [], total: 0 }
  return (await apppdhistoryquery({
    ...historyQuery(filter), ismydoc: isOwnOnly, pageindex: page, pagesize: pageSize,
  })).data.resData
}

/** The filter as the server's history takes it. */
function historyQuery({ text, days: { from, to }, number, warehouse, enteredBy, handler, remark }: CountFilter) {
  // A range of a single day fills `appointedday` as well as both ends; a longer one leaves it
  // empty.
  return {
    appointedday: from === to ? from : '',
    startmvdt: from,
    endmvdt: to,
    complexfiled: text,
    mvdh: number,
    ckid: warehouse.id,
    creater: enteredBy.name,
    jbr: handler,
    bz: remark,
    crktimetype: 0,
  }
}
