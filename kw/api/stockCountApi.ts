import { post } from './operation'
import type { Id, Rows } from './types'

export interface StockCountBody {
  mvdt: string
  /** Empty lets the server number the count. */
  mvdh: string
  ckid: Id
  ckname: string
  bz: string
  pddetails: {
    hpid: number
    hpbm: string
    hpmc: string
    ggxh: string
    jldw: string
    jldW2: string
    /** What the books say, and what is there. */
    zmsl: number
    pdsl: number
    kws: string
    batchcode: string
    bz: string
  }[]
}

/** What the books hold of an item now. Some servers also say where, and of which batch. */
export interface BookRow {
  hpid: Id
  msl: number
  kws?: string | null
  batchcode?: string | null
}

/** A refusal with rows names the lines whose books have changed since they were counted. */
export const addPd = post<Rows<BookRow> | undefined, StockCountBody>('addPd', {
  handsBack: ({ resData }) => Boolean(resData?.rows?.length),
})
