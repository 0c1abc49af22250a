import { type Component, inject, type InjectionKey, type Ref } from 'vue'
import type * as statisticsApi from '@/kw/api/statisticsApi'
import type { Numeric } from '@/platform/decimal'

type Operations = typeof statisticsApi
export type Operation = keyof Operations
type Answer<Name extends Operation> = Awaited<ReturnType<Operations[Name]>>['data']['resData']

/** What is asked of the server; `Result` is what it answers. */
export interface Question<Result> {
  operation: Operation
  body: object
  result?: Result
}

export interface Warehouse {
  /** 0 for all. */
  ckid: number | string
  ckName: string
}

export type ScreenName =
  'stockInAnalysis' | 'stockOutAnalysis' | 'periods' | 'documentTypes' | 'goodsTypes' | 'ranking' | 'goodsRanking'

/** What differs between the front ends that show these screens. */
export interface Environment {
  /** Frame of a screen, with the property `title` and the slots `top` and default. */
  Page: Component
  ask: <Result>(question: Question<Result>) => Promise<Result>
  /** Whose figures these are: what one account has seen is not shown to another. */
  account: () => string
  showsAmounts: () => boolean
  open: (screen: ScreenName, query: object) => void
  /**
   * Calls `load` whenever the figures of the calling screen are due, and sets its warehouse when one is chosen. Gives the
   * function that lets the user choose.
   */
  attend: (screen: { load: () => void, warehouse: Ref<Warehouse> }) => () => void
  /** `take` gets the name of each goods type that is chosen, empty for all. Gives the function that lets the user choose. */
  attendGoodsType: (take: (name: string) => void) => () => void
  /** Missing where goods have no screen of their own. */
  openGoods?: (goods: { id: number | string }) => void
  /** Stands before what a ranking goes by. */
  sortPrefix: () => string
  /** A figure in the legend beside a ring. */
  legendFigure: (value: Numeric) => string
  /** What a tap on a slice of a ring says beside its name. */
  sliceFigure: (slice: { value: number, precent: string }) => string
}

export const environmentKey: InjectionKey<Environment> = Symbol('statistics')

export function useEnvironment(): Environment {
  return inject(environmentKey)!
}

export function question<Name extends Operation>(
  operation: Name, body: Parameters<Operations[Name]>[0] & object,
): Question<Answer<Name>> {
  return { operation, body }
}
