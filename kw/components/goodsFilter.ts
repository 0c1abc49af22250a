/** How a list of goods begins. */
export interface GoodsOrder {
  /** Leaves out what is not in stock. */
  isInStock: boolean
  /** By code; otherwise the newest goods come first. */
  codeOrder?: 'ascending' | 'descending' | 'unmarked'
}

/** What goods lists can be filtered by; the keys are those of the goods queries. */
export interface GoodsFilter {
  hpmc: string
  ggxh: string
  hpbm: string
  hptm: string
  sccs: string
  res1: string
  res2: string
  res3: string
  res4: string
  res5: string
  res6: string
  resd1: string
  resd2: string
}

export const emptyGoodsFilter: Readonly<GoodsFilter> = {
  hpmc: '', ggxh: '', hpbm: '', hptm: '', sccs: '', res1: '', res2: '', res3: '', res4: '', res5: '', res6: '', resd1: '', resd2: '',
}

/** Whether a list leaves out goods: then it can be empty although there are some. Their order leaves out none. */
export function hidesGoods(filter: GoodsOrder): boolean {
  return Object.entries(filter).some(([key, value]: [string, unknown]) => (
    key !== 'codeOrder' && Boolean(value && typeof value === 'object' ? Object.values(value).some(Boolean) : value)
  ))
}
