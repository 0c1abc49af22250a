import { measures } from '../choices'
import { question } from '../environment'

interface Choice { rktype: number, timetype: number, ckid: number | string, count: number }

/** How the documents of a period divide among their types: by number, quantity and amount. */
export function documentTypes(choice: Choice) {
  return question('apprkckdactypeanalyse', { ...choice, dactype: '' })
}

type Shares = NonNullable<ReturnType<typeof documentTypes>['result']>

export function ringPages({ countmovemdatas, mslmovemdatas, amountmovemdatas }: Shares, hasAmounts: boolean) {
  return [countmovemdatas, mslmovemdatas, amountmovemdatas]
    .map((rows, index) => ({ measure: measures[index]!, rows }))
    .slice(0, hasAmounts ? 3 : 2)
}
