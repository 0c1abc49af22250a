import type { Ref } from 'vue'
import { type OrderRow, purchase, startorder, stoporder } from '@/kw/api/orderDocApi'
import { readProfile } from '@/kw/api/session'
import { companySettings } from '@/kw/company/company'
import type { PageRequest } from '@/kw/components/usePagedList'
import type { Actions } from '@/kw/documents/actions/action'
import { close, copyAs, refuse, reopen, resubmit } from '@/kw/documents/actions/readyMade'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { type CardFacts, pictureAddresses } from '@/kw/documents/list/documentList'
import { priceText, seesPrices } from '@/kw/documents/prices'
import { t } from '@/kw/locale'
import { dayOf, parseTime } from '@/platform/dates'
import { accDiv, accMul } from '@/platform/decimal'
import { openScreen } from '@/platform/navigation'

type OrderKind = 'cg' | 'xs' | 'ly'

/** What the next copy of an order becomes, unless somebody decides otherwise. */
export type OrderCopies = Ref<OrderKind>

const dirc = { cg: 0, xs: 1, ly: 2 } as const

export function rejectedOrders(kind: OrderKind, copies: OrderCopies) {
  return {
    async load({ page, pageSize }: PageRequest<undefined>) {
      const empty = Object.fromEntries([
        'complexfiled', 'ckid', 'depname', 'orderstatus', 'bz', 'sqstarttime', 'sqendtime', 'lxr', 'lxdh', 'dwname',
        'orderindex', 'sqr', 'res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8',
      ].map((key) => [key, '']))
      return (await purchase({
        ...empty, dirc: dirc[kind], apporderstatus: 1, extendstatus: [], usercreateorder: kind === 'xs' ? 3 : 1,
        pageindex: page, pagesize: pageSize,
      })).data.resData
    },
    day: ({ sqdt, createtime }: OrderRow) => dayOf(sqdt || createtime),
    card: (order: OrderRow) => orderCard(order, kind),
    open: ({ id, mvdh, isclose }: OrderRow) => openScreen(kinds[kind].detail, {
      type: kind, orderId: id, orderIndex: mvdh, isclose, isLy: kind === 'ly' ? false : undefined,
    }),
    actions: orderActions(kind, copies),
  }
}

function orderActions(kind: OrderKind, copies: OrderCopies): Actions<OrderRow> {
  return {
    resubmit: resubmit(kind, {
      id: ({ id }) => id,
      isOffered: ({ status, isclose, creater }) => status === 1 && !isclose && creater === readProfile().name,
      question: '是否重新提交订单？',
      saysReply: true,
    }),
    reopen: reopen((id) => startorder([id])),
    copy: copyAs('list', (order) => ({
      targets: ['cg', 'xs', 'ly'],
      preselected: () => copies.value,
      offersAmounts: (target) => target !== 'ly',
      offersPictures: true,
      startsWithPictures: kind === 'ly',
      open({ target, withAmounts, withPictures }) {
        if (!mayDo('add', target)) return refuse()
        copies.value = target as OrderKind
        openScreen(kinds[target].form, {
          type: `${target}Copy`, orderId: order.id, dirc: order.dirc,
          copyMoney: withAmounts && target !== 'ly' ? '1' : '2', pic: withPictures ? '1' : '2',
        })
      },
    })),
    close: close((id) => stoporder([id])),
  }
}

function orderCard(order: OrderRow, kind: OrderKind): CardFacts {
  const { isQuantityOnly } = companySettings()
  const hasAmounts = kind !== 'ly' && !isQuantityOnly
  const isPriced = hasAmounts && seesPrices(kind)
  const lines = `${t('共')} ${order.itemcount} ${t('条')}`
  return {
    number: order.mvdh,
    tags: [{ text: '被驳回', tone: 'bad' }],
    rows: [
      {
        caption: '单据日期', value: dayOf(order.sqdt),
        aside: hasAmounts ? `${t('金额')} ${priceText(order.zje, isPriced)}` : '',
      },
      { caption: '要求到货时间', value: dayOf(order.reqdate), aside: lines },
      { caption: '仓库', value: order.ckname, aside: order.reqdate ? '' : lines },
      { caption: '申请部门', value: order.depname },
      { caption: '申请人', value: order.sqr, isUser: true },
      { caption: kind === 'cg' ? '供应商' : '客户', value: order.dwname },
      { caption: '联系人', value: order.lxr && order.lxr + (order.tel ? `（${order.tel}）` : '') },
      ...kind === 'ly' ? [
        { caption: '是否还回', value: t(order.isreturn ? '是' : '否') },
        { caption: '还回日期', value: dayOf(order.rerturntime) },
      ] : [],
      { caption: '付款进度', value: isPriced && order.zje ? paymentText(order) : '' },
    ],
    pictures: pictureAddresses(order.imageurls),
    audit: order.checkman && order.status !== 0
      ? { remark: order.checkmsg ?? '', by: order.checkman, at: parseTime(order.checktime) }
      : undefined,
    by: order.creater,
    at: dayOf(order.createtime),
  }
}

/** How much of an order has been paid; with its tax, that may be more than its amount. */
function paymentText({ zje, yfje }: OrderRow): string {
  if (Number(yfje) >= Number(zje)) return `✓ ${t('已付全款')}`
  const share = accMul(accDiv(yfje ?? 0, zje ?? 0), 100)
  return `${t('已付')}${share.toFixed(2)}%（￥${yfje || 0}）`
}
