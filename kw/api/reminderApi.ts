import { isSameId } from './isSameId'
import { get, post, postQuery, remove } from './operation'
import type { CamelPaging, Code, Id, PagedResult, Rows, StoredPicture } from './types'

/** 1 waits to be dealt with, 2 done, 3 overdue. */
export type ReminderStatus = 1 | 2 | 3

/** Something that is due, on one day or every so often. */
export interface Reminder {
  tid: number
  swdh: string
  status: ReminderStatus
  /** Who is responsible, by name. */
  head?: string | null
  dqTime?: string | null
  /** Name of its type. */
  swType?: string | null
  info?: string | null
  creator?: string | null
  createTime?: string | null
  /** What a repeating one comes back by; empty for one that is due once. */
  cycleNum?: string | number | null
  standards?: string | null
  note?: string | null
}

/** How somebody has dealt with a reminder. */
export interface ProcessRecord {
  tpid: number
  tpPeople?: string | null
  tpPeopleId?: Id | null
  tpTime?: string | null
  tpNote?: string | null
  /** 1: the user may change and delete it. */
  lastReviserSign?: number
  docList?: StoredPicture[] | null
}

export const getTransactionType = get<Rows<{ gid: string, itemID: string }>>('getTransactionType')
export const getTransactionList = get<PagedResult<Reminder>, CamelPaging & {
  composite: string
  status: Code
  swType: string
  /** 0 either way, 1 in time, 2 overdue. */
  isOverdue: Code
  dqBeginTime: string
  dqEndTime: string
  info: ''
}>('getTransactionList')
export const getTransactionDetail = get<{ transaction: Reminder }, { tid: Id }>('getTransactionDetail')
export const getTransactionProcess = postQuery<{ transactionProcessList?: ProcessRecord[] | null, total: number }, CamelPaging & {
  tid: Id
  tpPeople: ''
  tpBeginTime: ''
  tpEndTime: ''
}>('getTransactionProcess')
/** One of the records of a reminder, as it is stored by now. */
export async function findProcessRecord(tid: Id, tpid: Id): Promise<ProcessRecord | undefined> {
  const { transactionProcessList } = (await getTransactionProcess({
    tid, tpPeople: '', tpBeginTime: '', tpEndTime: '', pageIndex: 1, pageSize: 1000,
  })).data.resData
  return transactionProcessList?.find((record) => isSameId(record.tpid, tpid))
}

/** The reply's `msg` is the id of the record. */
export const addOrUpdateTransactionProcessAPP = post<unknown, object>('addOrUpdateTransactionProcessAPP')
export const deleteTransactionProcess = remove<unknown, { tpid: Id }>('deleteTransactionProcess', {
  form: (body) => ({ query: { tpid: body.tpid }, data: body }),
})
