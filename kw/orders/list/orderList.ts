/*
 * Describes one kind of order list, purchases, sales or requisitions, as plain data with
 * callbacks, so that one list screen can serve all three. The query with which the screen was
 * opened sets the first filter and also goes along with each request for a page. Counts that come
 * back with the rows decide which status chips are offered, and the chosen status decides which
 * degrees can be ticked. The search fields, the card and the actions depend on the kind and on
 * whether the user may only ask for goods.
 */
import { type OrderRow, queryConf } from '@/kw/api/orderDocApi'
import { companySettings } from '@/kw/company/company'
import { choose } from '@/kw/components/choose'
import { kinds, mayDo } from '@/kw/documents/kinds'
import type { DocumentList } from '@/kw/documents/list/documentList'
import { chooseUser } from '@/kw/documents/list/filterChoices'
import { customQuery, type FilterField, noCustomWish, noDays } from '@/kw/documents/list/filterFields'
import { isApprovedByPush } from '@/kw/forms/approvalPush'
import { chooseAnyWarehouse, chooseDepartment, choosePartner } from '@/kw/forms/choices'
import { allFieldsOf } from '@/kw/forms/customFields'
import { type Choice, noChoice } from '@/kw/forms/formFields'
import { formPages } from '@/kw/forms/formPages'
import { t, wordFor } from '@/kw/locale'
import { openScreen, type Query } from '@/platform/navigation'
import { orderActions } from '../orderActions'
import { type OrderKind, orderKinds } from '../orderKinds'
import { countsTax, orderCard } from './orderCard'
import { orderLists } from './orderLists'
import { firstFilter, loadOrders, type OrderCounts, type OrderFilter, PAGE_SIZE } from './orderQuery'

/**
 * The place in the list becomes the id that `orderQuery` sends as `ordertimetype`: 今日订单 is 1, 上年订单
 * is 6. Moving an entry would change what is asked for. The first place, 0, becomes an empty id,
 * so no period is sent for it.
 */
const PERIODS: Choice[] = ['所有订单', '今日订单', '昨日订单', '本月订单', '上月订单', '本年订单', '上年订单']
  .map((name, place) => ({ id: place || '', name }))
/**
 * Must stay the place of 今日订单 in `PERIODS`.
 */
const TODAY = 1

/** `isRequisitioner`: opened by somebody who may only ask for goods. */
export function orderList(kind: OrderKind, query: Query, isRequisitioner: boolean): DocumentList<OrderRow, OrderFilter, OrderCounts> {
  const { partner, dueCaption } = orderKinds[kind]
  const { searchHint } = orderLists[kind]
  /** Only purchases name what to enter also where it is plain. */
  const hint = (text: string) => kind === 'cg' ? text : '请输入'
  return {
    rowKey: 'id',
    pageSize: PAGE_SIZE,
    filter: firstFilter(query),
    // The restriction to the user's own orders is added here for each request, apart from the
    // filter, so no change of the filter can lift it.
    load: (request) => loadOrders(kind, { query, isRequisitioner }, request),
    search: { key: 'text', hint: searchHint },
    chips: ({ status }, counts) => [
      { key: 'status', options: statuses(kind, status, counts).map(({ value, text }) => ({ value, text: t(text) })) },
      { key: 'degrees', options: degrees(kind, status).map(({ value, text }) => ({ value, text: wordFor(kind, text) })) },
    ],
    // Ticked degrees are dropped with a change of status because `degrees` may no longer offer
    // them, and they would go on narrowing the list unseen. A period other than today clears the
    // days, so that the two do not both limit the dates.
    follow: (change) => ({
      ...'status' in change ? { degrees: [] } : {},
      ...change.period && change.period.id !== TODAY ? { days: noDays } : {},
    }),
    // Back to all statuses, since a list narrowed to rejected orders need not hold the resubmitted
    // one any longer.
    afterAction: (name) => name === 'resubmit' && !isApprovedByPush() ? { status: '' } : undefined,
    fields: [
      { key: 'period', type: 'choice', caption: '指定日期', inBar: '指定日期', isBarOnly: true, choose: choosePeriod },
      { key: 'warehouse', type: 'choice', caption: '仓库', inBar: '所有仓库', isBarOnly: true, choose: chooseAnyWarehouse },
      { key: 'department', type: 'choice', caption: '部门', inBar: '所有部门', isBarOnly: true, choose: chooseDepartment },
      { key: 'days', type: 'days', caption: '单据日期', isNamed: kind === 'ly' },
      ...only(kind === 'ly', { key: 'returnDays', type: 'days', caption: '还回日期', isNamed: true }),
      { key: 'number', type: 'text', caption: '单号', hint: '请输入单号' },
      ...only(!isRequisitioner, { key: 'enteredBy', type: 'choice', caption: '录入人', choose: chooseUser }),
      { key: 'applicant', type: 'text', caption: '申请人', hint: hint('请输入申请人') },
      // Of requisitions, only those of the customer from whom the user comes are looked for.
      ...only(kind !== 'ly' || query.has('dwname'), {
        key: 'partner', type: 'choice', caption: '对方单位', choose: () => choosePartner(partner.kind),
      }),
      ...only(kind !== 'ly', { key: 'contact', type: 'text', caption: '联系人', hint: hint('请输入联系人') }),
      ...only(kind !== 'ly', { key: 'phone', type: 'phone', caption: '联系电话', hint: hint('请输入联系电话') }),
      { key: 'remark', type: 'text', caption: '备注', hint: hint('请输入备注') },
      { key: 'custom', type: 'custom', caption: '单据自定义', captions: () => textFields(kind) },
    ],
    card: (order) => orderCard(order, { kind, dueCaption, partnerCaption: partner.caption }, countsTax(order)),
    open: ({ id, mvdh, isclose }) => openScreen(kinds[kind].detail, {
      type: kind, orderId: id, orderIndex: mvdh, isclose: Boolean(isclose), ...kind === 'ly' ? { isLy: isRequisitioner } : {},
    }),
    actions: orderActions(kind, 'list', { isRequisitioner }),
    add: mayDo('add', kind) ? {
      caption: `新增${kinds[kind].caption}`,
      open: () => openScreen(kinds[kind].form, isRequisitioner ? { isLy: true } : {}),
    } : undefined,
  }
}

/**
 * Gives a list of one or none, to be spread into `fields`, which keeps a conditional field at its
 * place in the order.
 */
function only(isThere: boolean, field: FilterField<OrderFilter>): FilterField<OrderFilter>[] {
  return isThere ? [field] : []
}

/** What cannot be there is left out, but never the status that is chosen. */
function statuses(kind: OrderKind, chosen: string, counts?: OrderCounts) {
  const { underWay, toReturn = '' } = orderLists[kind]
  // Before the first answer `counts` is undefined, and `undefined !== 0` holds, so 被驳回 and 已取消 are
  // offered until the server reports a zero.
  return [
    { value: '', text: '全部' },
    { value: '0', text: '待审核' },
    { value: '1', text: '被驳回', isThere: counts?.noPassTotal !== 0 },
    { value: '8', text: '审核中', isThere: isApprovedByPush() },
    { value: '9', text: underWay },
    { value: '6', text: toReturn, isThere: toReturn !== '' },
    { value: '10', text: '已取消', isThere: counts?.cancelTotal !== 0 },
    { value: '11', text: '已完成' },
  ].filter(({ value, isThere = true }) => isThere || value === chosen)
}

function degrees(kind: OrderKind, status: string) {
  const { execution, payments, withoutExecution } = orderLists[kind]
  // Numbers are given before anything is cut off. For a purchase the execution has 0 to 3 and the
  // payments 4 to 6, and at status 0 the payments keep 4 to 6 although they then stand alone.
  const all = [...execution, ...companySettings().isQuantityOnly ? [] : payments].map((text, place) => ({ value: String(place), text }))
  return withoutExecution.includes(status) ? all.slice(execution.length) : all
}

async function choosePeriod(current: string): Promise<Choice | undefined> {
  // The current choice is passed by its name, not its id, so it has to be translated as the
  // options are. An empty one marks 所有订单.
  const period = await choose(PERIODS.map(({ id, name }) => ({ id, name: t(name) })), { current: current || t(PERIODS[0]!.name) })
  return period && (period.id ? period : noChoice)
}

async function textFields(kind: OrderKind) {
  const { rows } = (await queryConf()).data.resData
  // Only fields whose key `customQuery` produces are offered, as the request could not carry a
  // wish for another.
  return allFieldsOf(rows, formPages[kind].header).filter(({ key }) => key in customQuery(noCustomWish, 'res'))
}
