/*
 * Checks which document a stock document leads to, and which of the company's own fields are
 * shown. The first test lays a few fields over a common base document and compares route and
 * query. The second hands one set of captions to the header and to a line, each of which must pick
 * out its own.
 */
import { expect, it } from 'vitest'
import type { StockDocumentSummary } from '@/kw/api/orderDocApi'
import { lineFields } from '@/kw/goods-lines'
import { headerFields, relatedDocument } from './storedDocument'

const document = { mid: 7, hpm_id: 7, mvdh: 'CK-1', status: 4 } as StockDocumentSummary

// Where an order and a scrap document are both named, `mType` 5 decides and the query carries
// BF-1.
it.each<[what: string, found: Partial<StockDocumentSummary>, route: string | undefined, query?: object]>([
  ['nothing', { orderindex: '' }, undefined],
  ['an order', { mType: 2, orderindex: 'A&B 5#' }, '/pageA/orderDetails/orderDetails',
    { type: 'cg', orderId: 7, orderIndex: 'A&B 5#', from: 'contactOrder' }],
  ['a scrap document, also with an order', { mType: 5, orderindex: 'XS-1', scrapMvdh: 'BF-1' },
    '/pageB/scrapList/scrapDetail/scrapDetail', { pageSource: 1, orderIndex: 'BF-1' }],
  ['a loss report', { mType: 6, lossMvdh: 'BS-1' }, '/pageB/scrapList/scrapDetail/scrapDetail', { pageSource: 2, orderIndex: 'BS-1' }],
])('leads from a document to %s', (_, found, route, query) => {
  const related = relatedDocument({ ...document, ...found })
  expect(related?.route).toBe(route)
  expect(related?.query).toEqual(query)
})

it('shows the company\'s own fields that have something in them', () => {
  const row = (gid: string, itemID: string, itemV: string | null) => ({ gid, itemID, itemV })
  const captions = [
    row('单据自定义字段', '文本型2', '车牌号'), row('单据自定义字段', '文本型9', ''), row('单据自定义字段', '日期型1', '日期'),
    row('明细自定义字段', '数字型1', '件数'), row('明细自定义字段', '文本型1', '包装'),
  ]
  // `Resd1` has a caption and a value but stays out, as the header takes text fields only. `Res9`
  // has an empty caption and goes by its `itemID`.
  expect(headerFields({ ...document, Res2: '粤B', Res9: 'x', Resd1: 'y' } as StockDocumentSummary, captions))
    .toMatchObject([{ caption: '车牌号', value: '粤B' }, { caption: '文本型9', value: 'x' }])
  // An empty text is dropped, but a 0 counts as something and is shown.
  expect(lineFields({ hpid: 1, msl: 1, custom: { res1: '', resf1: 0 } }, captions, 'ck')).toMatchObject([{ caption: '件数', value: 0 }])
})
