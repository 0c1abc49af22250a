import { PackageX, SquarePen } from '@lucide/vue'
import { lookAfterRefusal } from '@/kw/api/requestEnded'
import { executescrap, type ScrapRecord, type ScrapSource, type ScrapStatus } from '@/kw/api/scrapApi'
import type { Id } from '@/kw/api/types'
import { sayDone } from '@/kw/components/recordActions'
import type { Action, Actions, Place } from '@/kw/documents/actions/action'
import { audit, push, remove, revoke } from '@/kw/documents/actions/readyMade'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { isApprovedByPush } from '@/kw/forms/approvalPush'
import { ask } from '@/kw/locale/dialogs'
import { dayOf } from '@/platform/dates'
import { showOverlay } from '@/platform/feedback'
import { openScreen } from '@/platform/navigation'
import ExecutionDialog from './ExecutionDialog.vue'
import { type ScrapKind, scrapKinds } from './scrapKinds'

interface ActionScrap {
  id: Id
  orderIndex: string
  status: ScrapStatus
  orgin: ScrapSource
}

const deeds = { add: '添加', edit: '修改', remove: '删除', revoke: '撤销', audit: '审核', execute: '执行' } as const

type Deed = keyof typeof deeds

/** Tells those who lack a right which one it is. */
export function isPermitted(deed: Deed, kind: ScrapKind): boolean {
  const isAllowed = mayDo(deed, kind)
  if (!isAllowed) void ask(`无${deeds[deed]}${kinds[kind].caption}权限!`)
  return isAllowed
}

/** Make it once for a screen: on its own screen, a document remembers that its goods have been taken off the shelves. */
export function scrapActions(kind: ScrapKind, place: Place): Actions<ActionScrap> {
  const { lines: readLines, verify, revoke: sendRevocation, remove: sendRemoval, pageSource } = scrapKinds[kind]
  const awaitsAudit = ({ status }: ActionScrap) => status === 1 || status === 3
  let isTakenDown = false

  /** The right is asked for before anything else. */
  const guarded = (deed: Deed, action: Action<ActionScrap>): Action<ActionScrap> => ({
    ...action,
    isAllowed: () => mayDo(deed, kind),
    run: (doc, scene) => isPermitted(deed, kind) ? action.run(doc, scene) : undefined,
  })

  const forAll: Actions<ActionScrap> = {
    audit: guarded('audit', audit(kind, {
      isOffered: awaitsAudit,
      lines: async ({ orderIndex }) => (await readLines({ orderIndex, isApp: true })).data.resData.rows,
      async send({ id }, { hasPassed, remark }) {
        await verify({ mid: id, checktime: dayOf(new Date()), ischeck: hasPassed, checkmsg: remark })
        sayDone('审核成功')
      },
    })),
    push: guarded('audit', push(kind, { id: ({ id }) => id, isOffered: awaitsAudit, saysOccasion: false })),
    execute: guarded('execute', {
      caption: '执行',
      icon: PackageX,
      isOffered: ({ status }) => kind === 'df' && status === 4,
      async run({ id, orgin }, { reread }) {
        const isDone = await showOverlay<true>(ExecutionDialog, {
          startsWithGuide: isApprovedByPush() && orgin !== 1 && !isTakenDown,
          send: () => lookAfterRefusal(executescrap({ id }), reread),
          onTakenDown: () => { isTakenDown = place === 'detail' },
        })
        return Boolean(isDone)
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
