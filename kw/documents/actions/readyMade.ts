import { Copy, Lock, LockOpen, PackageCheck, Printer, Send, Stamp, Undo2 } from '@lucide/vue'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { resubmitdoc } from '@/kw/api/orderDocApi'
import { RequestEnded } from '@/kw/api/requestEnded'
import type { ApiReply, Id } from '@/kw/api/types'
import { type Confirmed, confirmed, refuse, remove as removeRecord, sayDone } from '@/kw/components/recordActions'
import { isApprovedByPush, offerApprovalPush, pushForApproval } from '@/kw/forms/approvalPush'
import { ask, tell } from '@/kw/locale/dialogs'
import { openScreen } from '@/platform/navigation'
import { type Kind, type KindFacts, kinds, mayDo } from '../kinds'
import type { Action, Place } from './action'
import type { Verdict } from './AuditDialog.vue'
import type { CopyRequest } from './CopySheet.vue'
import { linesInWords } from './linesInWords'

type IsOffered<Doc> = Action<Doc>['isOffered']

type Given<Doc> = Omit<Confirmed<Doc>, 'caption' | 'icon' | 'question'> & Partial<Pick<Confirmed<Doc>, 'question'>>

export function revoke<Doc>(given: Given<Doc>): Action<Doc> {
  return confirmed({ caption: '撤销', icon: Undo2, isIdle: true, question: '是否撤销单据？', ...given })
}

export function remove<Doc>(given: Given<Doc>): Action<Doc> {
  return removeRecord({ question: '是否删除该单据？', ...given })
}

interface Closable {
  id: Id
  isclose?: boolean
}

type Closing = (id: Id) => Promise<{ data: ApiReply }>

/** A closed document waits for nothing any more. */
export function close<Doc extends Closable>(send: Closing): Action<Doc> {
  return confirmed({
    caption: '关闭', icon: Lock, isIdle: true, question: '是否关闭单据？',
    isOffered: ({ isclose }) => !isclose,
    send: async ({ id }) => sayReply((await send(id)).data),
  })
}

export function reopen<Doc extends Closable>(send: Closing): Action<Doc> {
  return confirmed({
    caption: '开启', icon: LockOpen, isIdle: true, question: '是否开启单据？',
    isOffered: ({ isclose }) => Boolean(isclose),
    send: async ({ id }) => sayReply((await send(id)).data),
  })
}

/** Hands a document to the approval on the company's work platform. */
export function push<Doc>(kind: Kind, given: {
  id: (doc: Doc) => Id
  isOffered: IsOffered<Doc>
  /** Tells the server that the document has not just been changed, which some lists leave out. */
  saysOccasion?: boolean
}): Action<Doc> {
  const occasion = given.saysOccasion === false ? {} : { oprateType: 0 as const }
  return {
    caption: '发起审核',
    icon: Send,
    isOffered: (doc) => isApprovedByPush() && given.isOffered(doc),
    run: (doc) => offerApprovalPush({ checktype: codeOf(kind), docid: given.id(doc), ...occasion }),
  }
}

/** Sends a rejected document to its audit once more. */
export function resubmit<Doc>(
  kind: Kind, given: {
    id: (doc: Doc) => Id
    isOffered: IsOffered<Doc>
    question?: string
    saysReply?: boolean
    /** The approval is not told where the document comes from. */
    isPushedPlainly?: boolean
  },
): Action<Doc> {
  return {
    caption: '重新提交',
    icon: Send,
    isOffered: given.isOffered,
    async run(doc) {
      const document = { docid: given.id(doc) }
      const question = given.question ?? '是否重新提交单据？'
      if (!await ask(isApprovedByPush() ? '是否重新提交单据并发起审核？' : question)) return false
      const { data } = await resubmitdoc({ appDocInfoEnum: codeOf(kind), ...document })
      if (isApprovedByPush()) {
        await handOver({ checktype: codeOf(kind), ...document, ...given.isPushedPlainly ? {} : { oprateType: 0 } })
      } else if (given.saysReply) {
        sayReply(data)
      }
      return true
    },
  }
}

/** What could not be handed over waits for its audit all the same, and offers to be handed over again. */
async function handOver(document: Parameters<typeof pushForApproval>[0]): Promise<void> {
  try {
    await pushForApproval(document)
  } catch (error) {
    if (!(error instanceof RequestEnded)) throw error
  }
}

/**
 * The arrival or departure of goods: the server may refuse and take the same request when it comes again, as long as the
 * document waits for them.
 */
export function confirmGoods<Doc>(given: {
  caption: string
  isOffered: IsOffered<Doc>
  question: string
  send: (doc: Doc) => Promise<{ data: ApiReply }>
}): Action<Doc> {
  return {
    caption: given.caption,
    icon: PackageCheck,
    isOffered: given.isOffered,
    async run(doc, { reread }) {
      let { question } = given
      while (await ask(question)) {
        const { data } = await given.send(doc)
        if (data.status) {
          sayReply(data)
          return true
        }
        question = data.errorMsg || data.msg || '请求失败，请检查网络或联系管理员'
        const { document } = await reread()
        if (!document || !given.isOffered(document)) {
          await tell(question)
          return false
        }
      }
      return false
    },
  }
}

/** The auditor's verdict, where the company audits in the client. */
export function audit<Doc>(kind: Kind, given: {
  isOffered: IsOffered<Doc>
  /** All that are stored of the document: cards show none of them. */
  lines: (doc: Doc) => Promise<readonly object[]>
  /** Ends when the server has taken the verdict and the user knows. */
  send: (doc: Doc, verdict: Verdict) => Promise<void>
  refusal?: string
}): Action<Doc> {
  const isAllowed = () => mayDo('audit', kind)
  return {
    caption: '审核',
    icon: Stamp,
    isAllowed,
    isOffered: (doc) => !isApprovedByPush() && given.isOffered(doc),
    async run(doc, { audit: openDialog, reread, openDetail }) {
      if (!isAllowed()) return refuse(given.refusal)
      const readLines = async () => linesInWords(await given.lines(doc))
      const linesBefore = readLines().catch(() => undefined)
      /** Only its detail can show it then. */
      let isHidden = false
      const isDone = await openDialog({
        async send(verdict) {
          const [{ isAsSeen }, before, now] = await Promise.all([reread(), linesBefore, insistOnAnswer(readLines())])
          isHidden = isAsSeen && before !== undefined && before !== now
          if (!isAsSeen || isHidden) {
            await tell('单据刚刚有变动，请核对后再审核')
            return false
          }
          await given.send(doc, verdict)
          return true
        },
      })
      if (isHidden) openDetail?.()
      return isDone
    },
  }
}

/** Begins a new document with what stands in this one. */
export function copyAs<Doc>(
  place: Place, request: (doc: Doc) => CopyRequest, isOffered: IsOffered<Doc> = () => true,
): Action<Doc> {
  return {
    caption: place === 'list' ? '复制单据' : '复制',
    icon: Copy,
    isIdle: true,
    isOffered,
    run: (doc, { copy }) => copy(request(doc)),
  }
}

/** Shows a document as it comes out of a label printer. */
export function print<Doc>(source: (doc: Doc) => { act: 'rk' | 'ck' | 'fh', mid: Id } | { act: 'order', type: Kind, mid: Id }): Action<Doc> {
  return {
    caption: '打印',
    icon: Printer,
    isIdle: true,
    isOffered: () => true,
    run: (doc) => openScreen('/pageB/Bluetooth/Bluetooth', source(doc)),
  }
}

/** Shows what the server has to say about its success. */
export function sayReply({ msg }: Pick<ApiReply, 'msg'>): void {
  if (msg) sayDone(msg)
}

/** An audit may be done, and leave the server something to say about it. */
export function sayAudited({ errorCode, errorMsg }: ApiReply): void {
  sayDone(String(errorCode) === '2' && errorMsg || '审核成功')
}

function codeOf(kind: Kind): number {
  return (kinds[kind] as KindFacts).documentCode ?? 0
}
