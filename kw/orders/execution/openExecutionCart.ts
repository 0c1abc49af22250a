import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import type { DocumentLine } from '@/kw/goods-lines'
import { openScreen } from '@/platform/navigation'
import { type ExecutionKind, executionKinds } from './executionKinds'

/** Whether one line may take its goods from several storage locations, or bring them to several. */
export function mayBeSpread(kind: ExecutionKind): boolean {
  return executionKinds[kind].canSpread && Boolean(readProfile().isstratkw)
}

/** The chosen goods of an execution. Screens below hear of each change by `hpCar`. */
export function openExecutionCart(kind: ExecutionKind, lines: DocumentLine[], place: { ckid: Id, projectid: Id }): void {
  openScreen('/pageB/goods/SelectGoods/goodCar/goodCar', {
    ...place, result: lines, pageType: executionKinds[kind].direction, isExecuLy: kind === 'drawing', isExecute: true,
    isMultkw: mayBeSpread(kind),
  })
}
