/*
 * Builds what a user can do with a scrap application or a loss report, for the list or the detail
 * screen. Each action is wrapped by `guarded`, which checks the right and explains a refusal
 * before the action starts. The requests come from `scrapKinds`, so both kinds share one set of
 * actions. Executing is the longest path: right, guide for taking goods down, confirmation,
 * request.
 */
import { PackageX, SquarePen } from '@lucide/vue'
import { executescrap, type ScrapRecord, type ScrapSource, type ScrapStatus } from '@/kw/api/scrapApi'
import type { Id } from '@/kw/api/types'
import { confirmed, sayDone } from '@/kw/components/recordActions'
import type { Action, Actions, Place } from '@/kw/documents/actions/action'
import { audit, push, remove, revoke } from '@/kw/documents/actions/readyMade'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { isApprovedByPush } from '@/kw/forms/approvalPush'
import { ask } from '@/kw/locale/dialogs'
import { dayOf } from '@/platform/dates'
import { showOverlay } from '@/platform/feedback'
import { openScreen } from '@/platform/navigation'
import { type ScrapKind, scrapKinds } from './scrapKinds'
import TakeDownGuide from './TakeDownGuide.vue'

interface ActionScrap {
  id: Id
  orderIndex: string
  status: ScrapStatus
  orgin: ScrapSource
}

/**
 * The keys name the rights to check, the values appear in the message about a missing one.
 */
const deeds = { add: '添加', edit: '修改', remove: '删除', revoke: '撤销', audit: '审核', execute: '执行' } as const

type Deed = keyof typeof deeds

/** Tells those who lack a right which one it is. */
export function isPermitted(deed: Deed, kind: ScrapKind): boolean {
  const isAllowed = mayDo(deed, kind)
  // The message isn't waited for: the caller gets false while it is still open.
  if (!isAllowed) void ask(`无${deeds[deed]}${kinds[kind].caption}权限!`)
  return isAllowed
}

/** Make it once for a screen: it remembers the documents whose goods have been taken off the shelves. */
export function scrapActions(kind: ScrapKind, place: Place): Actions<ActionScrap> {
  const { lines: readLines, verify, revoke: sendRevocation, remove: sendRemoval, pageSource } = scrapKinds[kind]
  // Statuses 1 and 3, so a refused document can be audited, pushed or edited again. Status 2,
  // still under review, cannot.
  const awaitsAudit = ({ status }: ActionScrap) => status === 1 || status === 3
  const takenDown = new Set<Id>()

  /** The right is asked for before anything else. */
  const guarded = (deed: Deed, action: Action<ActionScrap>): Action<ActionScrap> => ({
    ...action,
    isAllowed: () => mayDo(deed, kind),
    run: (doc, scene) => isPermitted(deed, kind) ? action.run(doc, scene) : undefined,
  })

  const execution = confirmed<ActionScrap>({
    caption: '执行',
    icon: PackageX,
    // Loss reports are never executed: their status 4 already means finished.
    isOffered: ({ status }) => kind === 'df' && status === 4,
    question: '是否确认报废货品已入库到报废仓库?',
    yes: '确认',
    send({ id }) {
      // Noted before the request is sent, so that a retry after a failure doesn't show the guide
      // again.
      takenDown.add(id)
      return executescrap({ id })
    },
    done: '执行成功',
  })

  const forAll: Actions<ActionScrap> = {
    audit: guarded('audit', audit(kind, {
      isOffered: awaitsAudit,
      lines: async ({ orderIndex }) => (await readLines({ orderIndex, isApp: true })).data.resData.rows,
      async send({ id }, { hasPassed, remark }) {
        // Success is announced only after the server has accepted the verdict; a failed request
        // skips the message.
        await verify({ mid: id, checktime: dayOf(new Date()), ischeck: hasPassed, checkmsg: remark })
        sayDone('审核成功')
      },
    })),
    push: guarded('audit', push(kind, { id: ({ id }) => id, isOffered: awaitsAudit, saysOccasion: false })),
    execute: guarded('execute', {
      ...execution,
      async run(doc, scene) {
        // Goods held by a person (source 1) lie on no shelf, so they need no guide. Nor is it
        // shown where approvals aren't pushed, or for a document already noted.
        const needsGuide = isApprovedByPush() && doc.orgin !== 1 && !takenDown.has(doc.id)
        if (needsGuide && !await showOverlay<true>(TakeDownGuide)) return false
        // The detail screen remembers the document once the guide is done with, even if the
        // confirmation is then declined. The list waits for the confirmation, when `send` notes
        // it.
        if (place === 'detail') takenDown.add(doc.id)
        return Boolean(await execution.run(doc, scene))
      },
    }),
  }
  if (place === 'list') return forAll

  return {
    ...forAll,
    edit: guarded('edit', {
      caption: '修改',
      icon: SquarePen,
      isOffered: awaitsAudit,
      run: (record) => openScreen(kinds[kind].form, { type: 'edit', pageSource, mainInfo: record as ScrapRecord }),
    }),
    revoke: guarded('revoke', revoke({
      // Covers 4 and 5 for applications to scrap, and 4, the last status, for loss reports.
      isOffered: ({ status }) => status >= 4,
      send: ({ id }) => sendRevocation({ cancelIds: [id] }),
      done: '成功撤销单据',
    })),
    remove: guarded('remove', remove({
      isOffered: () => true,
      question: '是否删除单据',
      send: ({ id }) => sendRemoval({ delIds: [id] }),
      done: '删除成功',
    })),
  }
}
