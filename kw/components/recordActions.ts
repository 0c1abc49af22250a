import { Pencil, Trash2 } from '@lucide/vue'
import type { Component } from 'vue'
import { t } from '@/kw/locale'
import { ask, tell } from '@/kw/locale/dialogs'
import { showToast } from '@/platform/feedback'

/** Something that can be done with a stored record. */
export interface RecordAction<Row> {
  caption: string
  icon: Component
  isOffered: (record: Row) => boolean
  /** The record does not wait for it, so it never stands out. */
  isIdle?: boolean | ((record: Row) => boolean)
  /** Nothing is left of the record afterwards, so its screen closes. */
  isLast?: boolean
  /** One that the user may not take is offered all the same, behind the others; it then says so. */
  isAllowed?: () => boolean
  /** Does it, with all that it asks and says. True when the server has changed the record. */
  run: (record: Row, scene?: {
    /** Shows a document as it is now, and tells whether that is what the user saw. */
    reread?: () => Promise<{ isAsSeen: boolean }>
  }) => Promise<boolean> | void
}

export interface OfferedAction {
  value: string
  text: string
  icon: Component
  isIdle?: boolean
}

type Offer<Row> = Omit<RecordAction<Row>, 'run'>

export function offeredActions<Row>(actions: Record<string, Offer<Row>>, record: NoInfer<Row>): OfferedAction[] {
  const offered = Object.entries(actions).filter(([, { isOffered }]) => isOffered(record))
  const refused = offered.filter(([, { isAllowed }]) => isAllowed?.() === false)
  return [...offered.filter((entry) => !refused.includes(entry)), ...refused]
    .map(([value, { caption, icon, isIdle }]) => (
      { value, icon, text: caption, isIdle: typeof isIdle === 'function' ? isIdle(record) : isIdle }
    ))
}

/** How long a message of success stays. */
export const MESSAGE_MS = 1000

/** Tells of a success. Nobody has to wait until it has been read. */
export function sayDone(text: string): void {
  void showToast(t(text), MESSAGE_MS)
}

export interface Confirmed<Row> extends Offer<Row> {
  question: string | ((record: Row) => string)
  /** What its answer is called. */
  yes?: string
  /** Ends when the server has done it. */
  send: (record: Row) => Promise<unknown>
  /** Said when it is done. */
  done?: string
  /** Said to those who may not; without it they are told before the question. */
  refusal?: string
}

/** An action that needs one question and one request. */
export function confirmed<Row>(
  { question, yes, send, done, isAllowed = () => true, refusal, ...action }: Confirmed<Row>,
): RecordAction<Row> {
  return {
    ...action,
    isAllowed,
    async run(record, { reread } = {}) {
      if (!refusal && !isAllowed()) return refuse()
      if (!await ask(typeof question === 'string' ? question : question(record), yes)) return false
      if (!isAllowed()) return refuse(refusal)
      // He means what he saw when he was asked: a colleague may have acted since.
      if (reread && !(await reread()).isAsSeen) {
        await tell('单据刚刚有变动，请核对后再操作')
        return false
      }
      await send(record)
      if (done) sayDone(done)
      return true
    },
  }
}

type Given<Row> = Omit<Confirmed<Row>, 'caption' | 'icon' | 'isOffered'> & Partial<Pick<Confirmed<Row>, 'isOffered'>>

export function remove<Row>(given: Given<Row>): RecordAction<Row> {
  return confirmed({ caption: '删除', icon: Trash2, isIdle: true, isLast: true, isOffered: () => true, ...given })
}

/** Opens the dialog or form that changes a record. */
export function change<Row>(open: RecordAction<Row>['run'], isAllowed = () => true): RecordAction<Row> {
  return {
    caption: '修改', icon: Pencil, isOffered: () => true, isAllowed,
    run: (record) => isAllowed() ? open(record) : void refuse(),
  }
}

/** Tells somebody that he lacks the right. */
export function refuse(text?: string): false {
  void (text ? showToast(t(text), MESSAGE_MS) : tell('当前账号无此权限'))
  return false
}
