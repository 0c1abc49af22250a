/*
 * Builds the list of rejected orders for one kind: how they are loaded, dated, shown, opened and
 * acted on. Cards come from the shared `orderCard` and are then adjusted here. The `copies` ref
 * belongs to the caller, so lists that are given the same one also share the last copy target.
 */
import type { Ref } from 'vue'
import { type OrderRow, purchase } from '@/kw/api/orderDocApi'
import type { PageRequest } from '@/kw/components/usePagedList'
import { copyAs } from '@/kw/documents/actions/readyMade'
import { kinds } from '@/kw/documents/kinds'
import type { CardFacts } from '@/kw/documents/list/documentList'
import { t } from '@/kw/locale'
import {
  emptyFilter, openCopy, orderActions, orderCard, type OrderKind, orderKinds, orderQuery, type Payment, paymentOf, resubmitOrder,
} from '@/kw/orders'
import { dayOf } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'

/** What the next copy of an order becomes, unless somebody decides otherwise. */
export type OrderCopies = Ref<OrderKind>

/**
 * Order matters in both spreads: the fixed query keys must follow `orderQuery`, and `resubmit` and
 * `copy` must follow `orderActions`, to win over keys of the same name.
 */
export function rejectedOrders(kind: OrderKind, copies: OrderCopies) {
  return {
    load: async ({ page, pageSize }: PageRequest<undefined>) => (await purchase({
      ...orderQuery(emptyFilter), dirc: orderKinds[kind].dirc, apporderstatus: 1, usercreateorder: kind === 'xs' ? 3 : 1,
      pageindex: page, pagesize: pageSize,
    })).data.resData,
    // An empty `sqdt` falls back to the time of creation.
    day: ({ sqdt, createtime }: OrderRow) => dayOf(sqdt || createtime),
    card: (order: OrderRow) => rejectedCard(order, kind),
    open: ({ id, mvdh, isclose }: OrderRow) => openScreen(kinds[kind].detail, {
      type: kind, orderId: id, orderIndex: mvdh, isclose, isLy: kind === 'ly' ? false : undefined,
    }),
    actions: {
      ...orderActions(kind, 'list'),
      resubmit: resubmitOrder(kind),
      copy: copyAs<OrderRow>('list', (order) => ({
        targets: ['cg', 'xs', 'ly'],
        // Read when it is called, so it gives the target chosen last and not the one from when the
        // list was made.
        preselected: () => copies.value,
        offersAmounts: (target) => target !== 'ly',
        offersPictures: true,
        startsWithPictures: kind === 'ly',
        open(choice) {
          // A copy that did not open leaves the remembered target as it was.
          if (!openCopy(order, choice)) return false
          copies.value = choice.target as OrderKind
          return true
        },
      })),
    },
  }
}

function rejectedCard(order: OrderRow, kind: OrderKind): CardFacts {
  // An order whose total is 0 or missing has no payment, and its row gets an undefined value.
  const payment = order.zje ? paymentOf(order, kind) : undefined
  const card = orderCard({ ...order, modifytime: order.checktime }, {
    kind, dueCaption: '要求到货时间', partnerCaption: kind === 'cg' ? '供应商' : '客户',
  })
  return {
    ...card,
    tags: [{ text: '被驳回', tone: 'bad' }],
    rows: [
      ...card.rows,
      { caption: '付款进度', value: payment && paymentText(payment) },
    ],
    at: dayOf(order.createtime),
  }
}

function paymentText({ isWhole, share, paid }: Payment): string {
  // A `share` of 30 with 300 `paid` reads 已付30%（￥300）.
  return isWhole ? `✓ ${t('已付全款')}` : `${t('已付')}${share}%（￥${paid}）`
}
