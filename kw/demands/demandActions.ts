/*
 * Builds the actions that a list entry or the detail page offers for a demand. Each action joins a
 * condition, `isOffered`, with a request or a screen to open; the conditions are put together from
 * the demand's state, the user's role and the user's rights. Both places share audit, push and
 * purchase, and each adds its own. The tests expect the captions in the order of the keys, so
 * moving a key changes what they see.
 */
import { ArrowLeftRight, Copy, ShoppingCart, SquarePen } from '@lucide/vue'
import {
  cancelrequireorder, checkrequireorder, type DemandStatus, delrequireorder, startrequireorder, stoprequireorder,
} from '@/kw/api/generalApi'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { sayDone } from '@/kw/components/recordActions'
import type { Action, Actions, Place } from '@/kw/documents/actions/action'
import { audit, close, push, remove, reopen, revoke } from '@/kw/documents/actions/readyMade'
import { kinds, mayDo } from '@/kw/documents/kinds'
import { askForDemandLines } from '@/kw/documents/storedDocuments'
import { shortToday } from '@/platform/dates'
import { openScreen } from '@/platform/navigation'
import { awaitsAudit, awaitsConversion } from './demandStatus'

/**
 * As little as the conditions need, so that a list row and a loaded demand both fit. A missing
 * `isclose` counts as open in `isOpen`.
 */
export interface ActionDemand {
  id: Id
  status: DemandStatus
  isclose?: boolean
}

/** `isRequisitioner`: somebody who only asks for goods, and decides nothing about demands. */
export function demandActions(place: Place, isRequisitioner = false): Actions<ActionDemand> {
  // Makes an `isOffered` out of a status test. A closed demand fails it whatever its status.
  const isOpen = (is: (status: DemandStatus) => boolean) => ({ status, isclose }: ActionDemand) => !isclose && is(status)
  // Adds the role to the action's own condition and leaves the rest of the action as it is.
  const byOthers = <Doc>(action: Action<Doc>): Action<Doc> => ({ ...action, isOffered: (doc) => !isRequisitioner && action.isOffered(doc) })

  const forAll: Actions<ActionDemand> = {
    audit: byOthers(audit('cgxq', {
      isOffered: isOpen(awaitsAudit),
      refusal: '无需求单审核权限!',
      // The action knows only id, status and closing, so the lines have to be fetched by id.
      lines: async ({ id }) => (await askForDemandLines(id)).data.resData.rows,
      async send({ id }, { hasPassed, remark }) {
        // Passing and refusing use the same request and differ in `isPass`. If it fails, the await
        // throws and no success is announced.
        await checkrequireorder({
          docId: id, checkMan: readProfile().name, checkTime: shortToday(), isPass: hasPassed, checkMsg: remark,
        })
        sayDone('审核成功')
      },
    })),
    push: push('cgxq', { id: ({ id }) => id, isOffered: isOpen(awaitsAudit), saysOccasion: place === 'detail' }),
    purchase: {
      caption: '转采购',
      icon: ShoppingCart,
      isOffered: isOpen(awaitsConversion),
      run: ({ id }) => openScreen('/pageD/repurchase/repurchase', { mid: id }),
    },
  }
  const copy: Action<ActionDemand> = {
    caption: place === 'list' ? '复制单据' : '复制',
    icon: Copy,
    isIdle: true,
    // No look at the status here: closed and wholly ordered demands can be copied too.
    isOffered: () => !isRequisitioner && mayDo('add', 'cgxq'),
    run: ({ id }) => openScreen(kinds.cgxq.form, { mid: id }),
  }

  if (place === 'list') {
    return {
      ...forAll,
      transfer: {
        caption: '转调拨',
        icon: ArrowLeftRight,
        isOffered: isOpen(awaitsConversion),
        run: ({ id }) => openScreen(kinds.db.form, { mid: id, type: 'demand' }),
      },
      reopen: byOthers(reopen((id) => startrequireorder({ ids: [id] }))),
      copy,
      close: byOthers(close((id) => stoprequireorder({ ids: [id] }))),
    }
  }
  // Revoking fits -1, 3 and 2, since at 1 no audit has begun; removing fits all below 4. From 4
  // on, part of the demand has been converted and neither is offered.
  return {
    ...forAll,
    edit: byOthers({
      caption: '修改',
      icon: SquarePen,
      isOffered: (demand) => mayDo('edit', 'cgxq') && isOpen(awaitsAudit)(demand),
      run: ({ id }) => openScreen('/pageA/order/modifiedDemandOrder/modifiedDemandOrder', { mid: id }),
    }),
    copy,
    revoke: byOthers(revoke({
      isOffered: isOpen((status) => [-1, 3, 2].includes(status)),
      send: ({ id }) => cancelrequireorder({ ids: [id] }),
      done: '成功反审核需求单',
    })),
    remove: byOthers(remove({
      isOffered: isOpen((status) => status < 4),
      question: '是否删除单据',
      // Without this right there is a refusal text, whereas `edit` has its right in `isOffered`
      // and is not offered at all.
      isAllowed: () => mayDo('remove', 'cgxq'),
      refusal: '无采购需求删除权限!',
      send: ({ id }) => delrequireorder({ ids: [id] }),
      done: '删除成功',
    })),
  }
}
