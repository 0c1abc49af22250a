import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import type { DocumentLine } from '@/kw/goods-lines'
import { openScreen } from '@/platform/navigation'
import type { Execution } from './execution'
import { type ExecutionKind, executionKinds } from './executionKinds'

/** Whether one line may take its goods from several storage locations, or bring them to several. */
export function mayBeSpread(kind: ExecutionKind): boolean {
  return executionKinds[kind].canSpread && Boolean(readProfile().isstratkw)
}

/** The chosen goods of an execution. Screens below hear of each change by `hpCar`. */
export function openExecutionCart(
  kind: ExecutionKind, { lines, orderLines }: Pick<Execution, 'lines' | 'orderLines'>, place: { ckid: Id, projectid: Id },
): void {
  openScreen('/pageB/goods/SelectGoods/goodCar/goodCar', {
    ...place, result: withOrderStock(lines, orderLines, Boolean(Number(place.ckid))), pageType: executionKinds[kind].direction,
    isExecuLy: kind === 'drawing', isExecute: true, isMultkw: mayBeSpread(kind),
  })
}

/** The lines show the stock that was found for those of the order. */
function withOrderStock(lines: DocumentLine[], orderLines: DocumentLine[], isbckkc: boolean): DocumentLine[] {
  const stocks = new Map(orderLines.map(({ currentIndex, bckkc, kcsl }) => [currentIndex, { bckkc, kcsl }]))
  return lines.map((line) => ({ ...line, ...stocks.get(line.currentIndex), isbckkc }))
}
