/*
 * Decides what can be done with an order from the list or from its detail. `orderActions` puts
 * together ready-made actions with conditions drawn from the order's status, its closed mark and
 * its creator, and the user's rights are asked when an action is checked or run. Executing,
 * modifying and copying lead to other screens, while auditing, revoking, removing, closing and
 * reopening call the server. Somebody who may only ask for goods gets nothing but the handing over
 * for approval.
 */
import { PackageCheck, PackageOpen, SquarePen } from '@lucide/vue'
import { type OrderSummary, orderdel1, orderverify, revokeorder1, startorder, stoporder } from '@/kw/api/orderDocApi'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import { orderKindsInUse } from '@/kw/company/orderModules'
import { refuse } from '@/kw/components/recordActions'
import type { Action, Actions, Place } from '@/kw/documents/actions/action'
import type { CopyChoice, CopyRequest } from '@/kw/documents/actions/CopySheet.vue'
import {
  audit, close, copyAs, print, push, remove, reopen, resubmit, revoke, sayReply,
} from '@/kw/documents/actions/readyMade'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { askForOrderLines } from '@/kw/documents/storedDocuments'
import { tell } from '@/kw/locale/dialogs'
import { openScreen } from '@/platform/navigation'
import type { OrderKind } from './orderKinds'
import { isForReturn, isOpenForGoods } from './orderStatus'

/** What the actions need to know of a stored order. */
export interface ActionOrder extends Pick<OrderSummary, 'sourceType' | 'isFromPurRequire' | 'isSingePurReuqire'> {
  id: Id
  /** Its number, as its detail and its list call it. */
  orderIndex?: string
  mvdh?: string
  /**
   * Matches `dirc` in `orderKinds`: 0 for cg, 1 for xs, 2 for ly.
   */
  dirc: 0 | 1 | 2
  status: number
  /**
   * Stands beside the status and does not replace it: a closed order may still have status 2, so
   * conditions have to ask for both.
   */
  isclose?: boolean
  isreturn?: boolean
  creater?: string | null
  lxr?: string | null
  ckid?: Id | null
  ckname?: string | null
}

interface Circumstances {
  /** The order was opened from a stock document that carries it out, where nobody copies it. */
  isPart?: boolean
  /**
   * Either this or the company's own setting is enough to keep amounts out of a copy.
   */
  isQuantityOnly?: boolean
  /** The user may only ask for goods; what becomes of his orders others decide. */
  isRequisitioner?: boolean
}

export function orderActions(
  kind: OrderKind, place: Place, { isPart = false, isQuantityOnly = false, isRequisitioner = false }: Circumstances = {},
): Actions<ActionOrder> {
  const isInList = place === 'list'
  const id = ({ id }: ActionOrder) => id
  const awaitsAudit = ({ status, isclose }: ActionOrder) => status === 0 && !isclose
  const handOver = push<ActionOrder>(kind, {
    id,
    // The list of requisitions hands over closed ones, too.
    isOffered: (order) => isInList && kind === 'ly' ? order.status === 0 : awaitsAudit(order),
  })
  // Has to come before the rest is put together, so that no audit, execution or copy gets into the
  // result.
  if (isRequisitioner) return { push: handOver }

  const forAll: Actions<ActionOrder> = {
    audit: audit(kind, {
      isOffered: awaitsAudit,
      // The detail knows the number as `orderIndex`, the list as `mvdh`; the lines are asked for
      // by number, not by id.
      lines: async ({ orderIndex, mvdh = '' }) => (await askForOrderLines(orderIndex ?? mvdh)).data.resData.rows,
      send: async ({ id }, { hasPassed, remark }) => sayReply((await orderverify({
        orderid: id, verfystatus: hasPassed, verifymsg: remark, ...isInList ? {} : { verifytime: new Date().toISOString() },
      })).data),
    }),
    push: handOver,
    execute: execution(kind, place, false),
    ...kind === 'ly' ? { takeBack: execution(kind, place, true) } : {},
  }
  // Neither the status nor closing matters here, so finished and closed orders can be copied, too.
  const copy = copyAs<ActionOrder>(place, (order) => copyRequest(order, kind, place, isQuantityOnly), () => !isPart)

  if (isInList) {
    return {
      ...forAll,
      resubmit: resubmitOrder(kind, kind === 'ly'),
      reopen: reopen((order) => startorder([order])),
      copy,
      close: close((order) => stoporder([order])),
    }
  }
  return {
    ...forAll,
    edit: {
      caption: '修改',
      icon: SquarePen,
      // Waiting (0) or rejected (1). From 2 on the order has to be revoked instead, and the
      // condition of `revoke` is the exact counterpart, so the two are never offered together.
      isOffered: ({ status, isclose }) => status <= 1 && !isclose,
      run: openModification(kind),
    },
    copy,
    print: print(({ id }) => ({ act: 'order', type: kind, mid: id })),
    revoke: revoke({
      isOffered: ({ status, isclose }) => status > 1 && !isclose,
      question: '是否撤销单据',
      // A function, so the right is looked up when it is needed and not when the actions are
      // built.
      isAllowed: () => mayDo('revoke', kind),
      send: ({ id }) => revokeorder1({ orderids: [id] }),
    }),
    remove: remove({
      isOffered: ({ status, isclose }) => status !== 11 && !isclose,
      question: '是否删除单据，删除后数据不可恢复',
      isAllowed: () => mayDo('remove', kind),
      send: async ({ id }) => sayReply((await orderdel1({ orderids: [id] })).data),
    }),
  }
}

export function resubmitOrder(kind: OrderKind, isPushedPlainly = false): Action<ActionOrder> {
  return resubmit(kind, {
    id: ({ id }) => id,
    // Ownership is compared by name, as the order carries no id of its creator; an order whose
    // `creater` is null is not offered.
    isOffered: ({ status, isclose, creater }) => status === 1 && !isclose && creater === readProfile().name,
    question: '是否重新提交订单？',
    isPushedPlainly,
    saysReply: true,
  })
}

/** Hands out or receives what was ordered, or takes back what was handed out. */
function execution(kind: OrderKind, place: Place, isreturn: boolean): Action<ActionOrder> {
  const isAllowed = () => mayDo('execute', kind)
  return {
    caption: isreturn ? '还回' : '执行',
    icon: isreturn ? PackageOpen : PackageCheck,
    isAllowed,
    // More may come than was ordered, but nothing waits for it.
    isIdle: ({ status }) => !isreturn && status > 3,
    // At most one of 执行 and 还回 fits an order. A requisition with `isreturn` at status 3 gives
    // false from `isForReturn` and is executed; at 5 it gives true and is taken back. At 7 a
    // purchase is still open for goods, a requisition is not.
    isOffered: (order) => isOpenForGoods(kind, order.status) && !order.isclose && isForReturn(order) === isreturn,
    run({ id, lxr, ckid, ckname }) {
      // Asked again at the tap, so that the screen does not open without the right even if the
      // action was shown.
      if (!isAllowed()) return void refuse()
      openScreen('/pageA/order/execute/execute', {
        type: kind, orderId: id, lxr, ckid, ckName: ckname, isreturn, ...place === 'detail' ? { isDetail: true } : {},
      })
    },
  }
}

function openModification(kind: OrderKind) {
  return ({ id, sourceType, isFromPurRequire, isSingePurReuqire }: ActionOrder): void => {
    // An order made from several purchase requests is not opened for changes, only explained; one
    // made from a single request goes on.
    if (isFromPurRequire && !isSingePurReuqire) {
      void tell('本笔单据是由多笔采购需求转采购生成的，无法在手机端进行修改，请在Quillstock电脑端修改！')
      return
    }
    // A `sourceType` of 2 opens the form as `cgxq`, whatever the kind. This screen reads `orderid`
    // in small letters, unlike the `orderId` of the others here.
    openScreen('/pageB/orderModify/orderModify', { pageType: sourceType === 2 ? 'cgxq' : kind, orderid: id })
  }
}

function copyRequest(order: ActionOrder, kind: OrderKind, place: Place, isQuantityOnly: boolean): CopyRequest {
  const targets = orderKindsInUse()
  const hasAmounts = !isQuantityOnly && !companySettings().isQuantityOnly
  return {
    targets,
    // If sales are not in use and the targets are only cg, copying a sales order starts with cg.
    // With no targets at all the order's own kind stands in, so there is always a value.
    preselected: () => targets.includes(kind) ? kind : targets[0] ?? kind,
    // Requisitions take no amounts, whatever the settings say.
    offersAmounts: (target) => target !== 'ly' && hasAmounts,
    offersPictures: true,
    keepsTicks: place === 'detail' || kind !== 'cg' ? 'pictures' : undefined,
    open: (choice) => openCopy(order, choice),
  }
}

/** Begins a new order with what stands in this one. False: the user may not enter such orders. */
export function openCopy(
  { id, dirc }: Pick<ActionOrder, 'id' | 'dirc'>, { target, withAmounts, withPictures }: CopyChoice,
): boolean {
  // The right that counts is the one for the new order's kind, not for the kind copied from.
  if (!mayDo('add', target)) return refuse()
  // `type` names the target, but `dirc` stays that of the source: a purchase copied to a sale
  // gives `xsCopy` with `dirc` 0. The flags are texts, '1' for yes and '2' for no.
  openScreen(kinds[target].form, {
    type: `${target}Copy`, orderId: id, dirc,
    copyMoney: withAmounts && target !== 'ly' ? '1' : '2', pic: withPictures ? '1' : '2',
  })
  return true
}
