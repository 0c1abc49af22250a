import { apprkckhistoryquery, apprkckhistoryquery_1_0, type StockDocumentRow, type StockHistoryCounts } from '@/kw/api/docHistoryApi'
import { queryIotype } from '@/kw/api/ioTypeApi'
import { companySettings, isSwitchedOn } from '@/kw/company/company'
import { hasRight } from '@/kw/company/rights'
import { choose } from '@/kw/components/choose'
import type { Page, PageRequest } from '@/kw/components/usePagedList'
import { shipmentTag } from '@/kw/delivery-notes'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type DocumentList, type ListStart, pictureAddresses, withCount } from '@/kw/documents/list/documentList'
import { chooseUser, customQuery, type CustomWish, type Days, documentFields, noCustomWish, noDays } from '@/kw/documents/list/filterFields'
import { priceText, seesPrices } from '@/kw/documents/prices'
import { chooseAnyWarehouse, chooseDepartment, choosePartner } from '@/kw/forms/choices'
import { type Choice, noChoice } from '@/kw/forms/formFields'
import { formPages } from '@/kw/forms/formPages'
import { t } from '@/kw/locale'
import { dayOf } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import type { Direction } from './directions'
import { type ActionDocument, stepsOf, stockActions } from './stockActions'

const emptyFilter = {
  text: '', status: 4, days: noDays, number: '', order: '', warehouse: noChoice, type: noChoice, partner: noChoice,
  department: noChoice, enteredBy: noChoice, person: '', phone: '', handler: '', remark: '', custom: noCustomWish,
  estimatesOnly: false, shipment: noChoice,
}

interface StockFilter extends Omit<typeof emptyFilter, 'days' | 'custom'> {
  days: Days
  custom: CustomWish
}

type Row = StockDocumentRow & ActionDocument

const counterOf: Record<number, keyof StockHistoryCounts> = {
  4: 'finishtotal', 0: 'checktotal', 3: 'comfirmTotal', 2: 'checkingTotal', [-1]: 'refusetotal',
}

/** The list of stock-in or of stock-out documents. */
export function stockDocumentList(
  direction: Direction, start: ListStart, steps = stepsOf(direction),
): DocumentList<Row, StockFilter, StockHistoryCounts> {
  const isIn = direction === 'rk'
  const way = isIn ? '入库' : '出库'
  const company = companySettings()
  const hasEstimates = isIn && isSwitchedOn('暂估入库', '全局参数')
  const isShipping = !isIn && isSwitchedOn('收发货功能', '全局设置')
  const showsPrices = seesPrices(direction)
  const maySee = !isIn || hasRight('seeStockIns') || hasRight('seeOwnStockIns')
  const { isAudited, isConfirmed } = steps

  return {
    rowKey: 'id',
    filter: { ...emptyFilter, status: start.status ?? 4, partner: { id: '', name: start.partnerName } },
    search: { key: 'text', hint: '输入单号、往来单位、录入人查询' },
    async load({ page, pageSize, filter }) {
      if (!maySee) return { rows: [], total: 0 }
      const { resData } = (await apprkckhistoryquery_1_0({
        ...historyQuery(direction, filter), ismydoc: start.isOwnOnly, pageindex: page, pagesize: pageSize,
      })).data
      return {
        rows: resData.rows.map(actionable),
        total: resData[counterOf[filter.status] ?? 'refusetotal'],
        counts: resData,
      }
    },
    chips: (_, counts) => [{
      key: 'status',
      options: [
        { value: 4, text: '已完成' },
        ...isAudited ? [{ value: 0, text: '待审核' }] : [],
        ...isConfirmed ? [{ value: 3, text: `待${way}` }] : [],
        ...isAudited ? [{ value: -1, text: '被驳回' }] : [],
      ].map(({ value, text }) => ({ value, text: withCount(text, counts?.[counterOf[value]!]) })),
    }],
    fields: [
      { key: 'days', type: 'days', caption: '单据日期', inBar: '指定日期' },
      { key: 'number', type: 'text', caption: '单号', hint: '请输入单号' },
      { key: 'order', type: 'text', caption: '订单号', hint: '请输入订单号' },
      { key: 'warehouse', type: 'choice', caption: '仓库', inBar: '选择仓库', choose: chooseAnyWarehouse },
      { key: 'type', type: 'choice', caption: `${way}类型`, inBar: '选择类型', choose: () => chooseType(way) },
      { key: 'partner', type: 'choice', caption: '对方单位', choose: () => choosePartner(isIn ? 'supplier' : 'customer') },
      { key: 'department', type: 'choice', caption: '部门', choose: chooseDepartment },
      { key: 'enteredBy', type: 'choice', caption: '录入人', choose: chooseUser },
      { key: 'person', type: 'text', caption: formPages[direction].columns.lyr, hint: '请输入姓名' },
      { key: 'phone', type: 'phone', caption: '联系电话', hint: '请输入联系电话' },
      { key: 'handler', type: 'text', caption: '经办人', hint: '请输入经办人姓名' },
      { key: 'remark', type: 'text', caption: '备注', hint: '请输入备注' },
      { key: 'custom', type: 'custom', caption: '单据自定义', captions: () => documentFields('crk', 'Res') },
      ...hasEstimates ? [{ key: 'estimatesOnly', type: 'switch', caption: '仅展示暂估入库单据' } as const] : [],
      ...isShipping ? [{ key: 'shipment', type: 'choice', caption: '发货情况', choose: chooseShipment } as const] : [],
    ],
    day: ({ mvdt, lrsj }) => (mvdt || lrsj || '').slice(0, 10),
    card: (row) => ({
      number: row.mvdh,
      tags: [
        hasEstimates && row.isTempRk ? { text: '暂估入库', tone: 'info' } : undefined,
        isShipping ? shipmentTag(row.shipmentStatus) : undefined,
        row.actType ? { text: row.actType } : undefined,
      ],
      subject: { caption: '往来单位', value: row.dwName },
      amount: company.isQuantityOnly ? undefined : priceText(row.amount, showsPrices),
      rows: [
        { caption: '单据日期', value: dayOf(row.mvdt) },
        { caption: '仓库', value: row.ckName },
        { caption: '部门', value: row.depName },
      ],
      count: `${t('共')} ${row.itemcount} ${t('件')}`,
      pictures: pictureAddresses(row.imageurls),
      audit: isAudited && row.shyj !== null ? { remark: row.shyj ?? '', by: row.shr, at: row.shsj } : undefined,
      by: row.lrr,
      at: row.lrsj,
    }),
    open: ({ mvdh }) => openScreen(kinds[direction].detail, { mvdh, type: direction }),
    actions: stockActions(direction, 'list', { steps }),
    add: mayDo('add', direction)
      ? { caption: `新增${kinds[direction].caption}`, open: () => openScreen(kinds[direction].form, { pageType: direction }) }
      : undefined,
  }
}

/** The user's own that an auditor has rejected. */
export function rejectedStockDocuments(direction: Direction) {
  const list = stockDocumentList(direction, { status: -1, isOwnOnly: true, partnerName: '' }, {
    isAudited: isSwitchedOn('单据审核', '全局参数'), isConfirmed: false,
  })
  return {
    ...list,
    async load({ page, pageSize }: PageRequest<unknown>): Promise<Page<Row>> {
      const { resData } = (await apprkckhistoryquery({
        ...historyQuery(direction, list.filter), ismydoc: true, pageindex: page, pagesize: pageSize,
      })).data
      return { rows: resData.rows.map(actionable), total: resData.total }
    },
  }
}

function actionable(row: StockDocumentRow): Row {
  return { ...row, mid: row.id, hpm_id: row.id }
}

async function chooseType(way: '入库' | '出库'): Promise<Choice | undefined> {
  const type = await choose(async () => {
    const { rows } = (await queryIotype({ pageIndex: 1, pageSize: 10000 })).data.resData
    return rows.filter(({ dirc }) => dirc === way)
  })
  return type && { id: type.id, name: type.name }
}

async function chooseShipment(): Promise<Choice | undefined> {
  const statuses = isSwitchedOn('发货签收', '全局设置') ? [1, 2, 3] : [1, 2]
  const chosen = await choose(statuses.map((id) => ({ id, name: t(shipmentTag(id)!.text) })))
  return chosen
}

/** The filter as the server's history takes it. It wants every key, also those that no filter sets. */
export function historyQuery(direction: Direction, filter: StockFilter) {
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
    ...direction === 'rk'
      ? { isOnlyShowTempRkDoc: filter.estimatesOnly }
      : { shipmentStatus: shipment.id, ...shipment.id ? { shipmentStatuss: [shipment.id] } : {} },
    sqr: '', DRes1: '', DRes2: '', hpid: '', crktimetype: 0, docSelectTimeEnum: 0,
  }
}
