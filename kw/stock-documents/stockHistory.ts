/*
 * Loads pages of the stock-in or stock-out history and translates the filter of the list into the
 * server's query. `firstFilter` gives the filter that a list opens with; `loadHistory` sends it
 * through `historyQuery` and passes the rows through `actionable`, so that the stock actions can
 * work on them. The status in the filter selects the rows and also the counter that becomes the
 * total.
 */
import { apprkckhistoryquery_1_0, type StockDocumentRow, type StockHistoryCounts } from '@/kw/api/docHistoryApi'
import { hasRight } from '@/kw/company/rights'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { kinds } from '@/kw/documents/kinds'
import type { ListStart } from '@/kw/documents/list/documentList'
import { customQuery, type CustomWish, type Days, noCustomWish, noDays } from '@/kw/documents/list/filterFields'
import { noChoice } from '@/kw/forms/formFields'
import { type Direction, directions } from './directions'
import type { ActionDocument } from './stockActions'

const emptyFilter = {
  text: '', status: 4, days: noDays, number: '', order: '', warehouse: noChoice, type: noChoice, partner: noChoice,
  department: noChoice, enteredBy: noChoice, person: '', phone: '', handler: '', remark: '', custom: noCustomWish,
  estimatesOnly: false, shipment: noChoice,
}

/**
 * The keys follow `emptyFilter`, so a field added there is part of this type too; `days` and
 * `custom` are declared with their wider types.
 */
export interface StockFilter extends Omit<typeof emptyFilter, 'days' | 'custom'> {
  days: Days
  custom: CustomWish
}

export type StockRow = StockDocumentRow & ActionDocument

/**
 * The answer counts several statuses at once, and this names the counter of each. For a status
 * without an entry `loadHistory` takes the counter of the rejected.
 */
export const counterOf: Record<number, keyof StockHistoryCounts> = {
  4: 'finishtotal', 0: 'checktotal', 3: 'comfirmTotal', 2: 'checkingTotal', [-1]: 'refusetotal',
}

/**
 * The id can stay empty because `historyQuery` sends only the partner's name.
 */
export function firstFilter({ status = 4, partnerName, days = noDays }: ListStart): StockFilter {
  return { ...emptyFilter, status, days, partner: { id: '', name: partnerName } }
}

export async function loadHistory(
  direction: Direction, { isOwnOnly }: ListStart, { page, pageSize, filter }: PageRequest<StockFilter>,
): Promise<Page<StockRow> & { counts?: StockHistoryCounts }> {
  const { rightsToList } = directions[direction]
  // One of the rights is enough, and a direction that names none is open. A user without any gets
  // an empty page, without counts and without a request.
  if (rightsToList && !rightsToList.some((right) => hasRight(right))) return { rows: [], total: 0 }
  const { resData } = (await apprkckhistoryquery_1_0({
    ...historyQuery(direction, filter), ismydoc: isOwnOnly, pageindex: page, pagesize: pageSize,
  })).data
  return {
    rows: resData.rows.map(actionable),
    total: resData[counterOf[filter.status] ?? 'refusetotal'],
    counts: resData,
  }
}

/**
 * Both ids are the row's own: removal reads `mid`, audit and revocation read `hpm_id`.
 */
export function actionable(row: StockDocumentRow): StockRow {
  return { ...row, mid: row.id, hpm_id: row.id }
}

/** The filter as the server's history takes it. It wants every key, also those that no filter sets. */
export function historyQuery(direction: Direction, filter: StockFilter) {
  // When both ends are the same day, that day is also sent as `appointedday`; an empty `from`
  // never adds it. The warehouse goes by id, but type, partner and department by name. Directions
  // with estimates send the switch for these, the others the shipment, whose list form is left out
  // when nothing is chosen.
  const { days: { from, to }, custom, shipment } = filter
  return {
    mytype: kinds[direction].documentCode,
    status: filter.status,
    complexfiled: filter.text,
    mvdh: filter.number,
    ordIndex: filter.order,
    statrtime: from,
    endtime: to,
    ...from && from === to ? { appointedday: from } : {},
    actType: filter.type.name,
    ckid: filter.warehouse.id,
    dwName: filter.partner.name,
    depName: filter.department.name,
    lrr: filter.enteredBy.name,
    lyr: filter.person,
    jbr: filter.handler,
    bz: filter.remark,
    tel: filter.phone,
    ...customQuery(custom, 'Res'),
    ...directions[direction].estimates
      ? { isOnlyShowTempRkDoc: filter.estimatesOnly }
      : { shipmentStatus: shipment.id, ...shipment.id ? { shipmentStatuss: [shipment.id] } : {} },
    sqr: '', DRes1: '', DRes2: '', hpid: '', crktimetype: 0, docSelectTimeEnum: 0,
  }
}
