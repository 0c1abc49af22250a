import { readProfile } from '@/kw/api/session'
import type { Code, Id } from '@/kw/api/types'
import { isSwitchedOn } from '@/kw/company/company'
import { hasRight, type Right } from '@/kw/company/rights'
import { isApprovedByPush } from '@/kw/forms/approvalPush'
import type { Direction } from '@/kw/stock-documents/directions'

export type DocumentAction =
  | 'audit' | 'push' | 'confirm' | 'ship' | 'edit' | 'resubmit' | 'copy' | 'revoke' | 'remove'

/** What an action needs to know of a stored document. Lists have one id for it, the detail two. */
export interface ActionDocument {
  mid: Id
  /** Names the document when it is audited or revoked. */
  hpm_id: Id
  mvdh: string
  /** 0 waits for its audit, 2 in review, -1 rejected, 3 waits for the goods, 4 finished. */
  status: number
  /** 1 stock-in, 2 stock-out; 5 and 6 belong to a scrap document or a loss report. Lists leave it out. */
  mType?: number
  /** Who entered it. */
  lrr?: string | null
  /** 1 as long as the goods of a stock-out have not been sent. */
  shipmentStatus?: Code | null
}

/** Everything but the status that decides about actions. */
export interface Circumstances {
  /** A card of the document list; else the detail. */
  isInList: boolean
  /** Documents of this direction are audited. */
  isAudited: boolean
  /** The arrival or departure of the goods is confirmed in a step of its own. */
  isConfirmed: boolean
  /** Audits take place on the company's work platform. */
  isPushed: boolean
  /** A stock-out of a scrap document or a loss report is approved there. */
  isApprovedElsewhere: boolean
  awaitsShipment: boolean
  isOwn: boolean
}

interface Rule {
  caption: string | Record<Direction, string>
  /** The statuses at which there is something to do; without them always. */
  at?: readonly number[]
  notAt?: readonly number[]
  if?: (it: Circumstances) => boolean
  right?: Record<Direction, Right>
  /** Without the right the action is not there; the others are, and say so when they are tapped. */
  isHiddenWithoutRight?: boolean
}

/** In the order of importance: the first that the user may do is the main one. */
const rules: Record<DocumentAction, Rule> = {
  audit: {
    caption: '审核', at: [0], right: { rk: 'auditStockIns', ck: 'auditStockOuts' },
    if: (it) => it.isAudited && !it.isPushed && !it.isApprovedElsewhere,
  },
  push: { caption: '发起审核', at: [0], if: (it) => it.isAudited && it.isPushed && !it.isApprovedElsewhere },
  confirm: {
    caption: { rk: '确认入库', ck: '确认出库' }, at: [3],
    if: (it) => it.isConfirmed && (it.isAudited || it.isInList),
  },
  ship: { caption: '发货', if: (it) => it.awaitsShipment && (it.isAudited || it.isInList) },
  edit: { caption: '修改', at: [0, -1], right: { rk: 'editStockIns', ck: 'editStockOuts' }, isHiddenWithoutRight: true },
  resubmit: { caption: '重新提交', at: [-1], if: (it) => it.isAudited && it.isOwn },
  copy: { caption: '复制' },
  revoke: { caption: '撤销', at: [3, 4], if: (it) => it.isAudited },
  remove: { caption: '删除', notAt: [5, 7], right: { rk: 'deleteStockIns', ck: 'deleteStockOuts' }, if: (it) => !it.isInList },
}

const order = Object.keys(rules) as DocumentAction[]

/** What can be done with a document now, the most important first. */
export function actionsAt(status: number, direction: Direction, it: Circumstances): DocumentAction[] {
  return order.filter((action) => {
    const rule = rules[action]
    return (!rule.at || rule.at.includes(status))
      && !rule.notAt?.includes(status)
      && (!rule.if || rule.if(it))
      && (!rule.isHiddenWithoutRight || mayDo(action, direction))
  })
}

export function documentActions(document: ActionDocument, direction: Direction, place: 'list' | 'detail'): DocumentAction[] {
  return actionsAt(document.status, direction, circumstances(document, direction, place))
}

export function mayDo(action: DocumentAction, direction: Direction): boolean {
  const { right } = rules[action]
  return !right || hasRight(right[direction])
}

export function actionCaption(action: DocumentAction, direction: Direction): string {
  const { caption } = rules[action]
  return typeof caption === 'string' ? caption : caption[direction]
}

function circumstances(document: ActionDocument, direction: Direction, place: 'list' | 'detail'): Circumstances {
  const profile = readProfile()
  return {
    isInList: place === 'list',
    isAudited: Boolean(direction === 'rk' ? profile.isStartRkCheck : profile.isStartCkCheck),
    isConfirmed: Boolean(direction === 'rk' ? profile.isStartRkComfirm : profile.isStartCkComfirm),
    isPushed: isApprovedByPush(),
    isApprovedElsewhere: document.mType !== undefined && document.mType > 2,
    awaitsShipment: direction === 'ck' && String(document.shipmentStatus) === '1'
      && isSwitchedOn('收发货功能', '全局设置'),
    isOwn: document.lrr === profile.name,
  }
}
