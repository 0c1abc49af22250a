/*
 * Checks what a query keeps on its way into a screen. Texts go through `formatAddress` and back
 * out of `parseAddress`; `splitQuery` parts them from objects, and a `Query` made of both halves
 * reads each by type. JSON found in a text comes out only through `claim`, never through `value`.
 */
import { expect, test } from 'vitest'
import { formatAddress, parseAddress, Query, splitQuery } from './query'

/**
 * '%E4%B8' is half a character: decoding it once too often would throw.
 */
const texts = ['100%&#+"', "A&B 螺丝 'x'", '棉布100%&#1', '箱 📦', 'a=b?c=d', '%E4%B8', ' ', '']

test.each(texts)('the text %j comes through an address unchanged', (text) => {
  const address = formatAddress('/pageD/x/x', { hpmc: text, next: '1' })
  expect(parseAddress(address)).toEqual({ path: '/pageD/x/x', texts: { hpmc: text, next: '1' } })
})

test('an address from outside is read as far as it goes', () => {
  // Only the first `=` splits a pair, `+` stays a plus, and a stray `%` spoils nothing.
  expect(parseAddress('#/pageC/login/login?jsondata=a+b=&broken=100%&flag&&')).toEqual({
    path: '/pageC/login/login',
    texts: { jsondata: 'a+b=', broken: '100%', flag: '' },
  })
  expect(parseAddress('')).toEqual({ path: '/', texts: {} })
})

test('objects travel beside the address, as copies, and missing values not at all', () => {
  const line = { hpid: 7, hpmc: '棉布100%&#1' }
  const { texts: plain, values } = splitQuery({ ckid: 3, isadd: true, lines: [line], name: undefined, note: null })
  expect(plain).toEqual({ ckid: '3', isadd: 'true' })
  const query = new Query(plain, values)
  // Changed after the split: the query must still say 7.
  line.hpid = 8
  expect(query.value('lines')).toEqual([{ hpid: 7, hpmc: '棉布100%&#1' }])
  expect([query.number('ckid'), query.number('name'), query.flag('isadd'), query.text('note')]).toEqual([3, undefined, true, ''])
})

test('JSON in a link is no more than a claim, read plain or encoded once more, and anything else is nothing', () => {
  const json = '{"hpmc":"A&B 100"}'
  // `number` is valid JSON, yet no object, so it claims nothing.
  const query = new Query({ plain: json, twice: encodeURIComponent(json), bad: '{"hpmc":', number: '5' }, {})
  expect(query.claim('plain')).toEqual({ hpmc: 'A&B 100' })
  expect(query.claim('twice')).toEqual({ hpmc: 'A&B 100' })
  expect([query.claim('bad'), query.claim('number'), query.value('plain')]).toEqual([undefined, undefined, undefined])
  // @ts-expect-error What a link has claimed is no list that somebody goes on with.
  const lines: { hpid: number }[] | undefined = query.claim<{ hpid: number }[]>('lines')
  // There are no `lines` here anyway; what counts is the type check, which fails once the
  // assignment above is allowed.
  expect(lines).toBeUndefined()
})
