import { question, type Warehouse } from '../environment'

/** What a warehouse holds, the most or the most valuable first. */
export function goodsRanking(choice: { ckid: Warehouse['ckid'], sortfiled: 'msl' | 'zj' }, page = 1, pageSize = 10) {
  return question('appckinfohprank', { ...choice, sortrule: 'descending', pageindex: page, pagesize: pageSize })
}
