import {
  addorupdatelossapp, addorupdatescrapapp, cancelloss, cancelscrap, delloss, delscrap, getloss, getlossdetail, getlossmain, getscrap,
  getscrapdetail, getscrapmain, type ScrapCounts, type ScrapSource, type ScrapStatus, verifyloss, verifyscrap,
} from '@/kw/api/scrapApi'
import type { Tag } from '@/kw/components/tag'

/** Applications to scrap goods, and reports that goods are lost. */
export type ScrapKind = 'df' | 'ds'

const waiting: Tag = { text: '待审核', tone: 'waiting' }
const inReview: Tag = { text: '审核中', tone: 'info' }
const refused: Tag = { text: '未通过', tone: 'bad' }
const finished: Tag = { text: '已完成', tone: 'good' }

/** What differs between the two, but for names, codes and rights. In requests, the fields of each begin with its `prefix`. */
export const scrapKinds = {
  df: {
    pageSource: 1,
    prefix: 'scrap',
    listTitle: '报废',
    reasonCaption: '报废原因',
    tags: { 1: waiting, 2: inReview, 3: refused, 4: { text: '待执行', tone: 'waiting' }, 5: finished },
    /** In the order of the chips. */
    counters: [[1, 'waitChecktotal'], [3, 'noPassTotal'], [2, 'checkingTotal'], [4, 'waitExecuteTotal'], [5, 'finishTotal']],
    sources: [2, 1],
    list: getscrap, main: getscrapmain, lines: getscrapdetail,
    save: addorupdatescrapapp, verify: verifyscrap, revoke: cancelscrap, remove: delscrap,
  },
  ds: {
    pageSource: 2,
    prefix: 'loss',
    listTitle: '报损',
    reasonCaption: '报损原因',
    tags: { 1: waiting, 2: inReview, 3: refused, 4: finished },
    counters: [[1, 'waitChecktotal'], [3, 'noPassTotal'], [2, 'checkingTotal'], [4, 'finishTotal']],
    sources: [2, 1, 3],
    list: getloss, main: getlossmain, lines: getlossdetail,
    save: addorupdatelossapp, verify: verifyloss, revoke: cancelloss, remove: delloss,
  },
} as const satisfies Record<ScrapKind, {
  tags: Partial<Record<ScrapStatus, Tag>>
  counters: readonly (readonly [ScrapStatus, keyof ScrapCounts])[]
  sources: readonly ScrapSource[]
  [other: string]: unknown
}>

/** Whose goods they are. */
export const sourceNames: Record<ScrapSource, string> = { 1: '个人物资', 2: '仓库物资', 3: '其他' }

export function scrapTag(kind: ScrapKind, status: ScrapStatus): Tag | undefined {
  return (scrapKinds[kind].tags as Partial<Record<ScrapStatus, Tag>>)[status]
}
