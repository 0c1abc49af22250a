/*
 * Checks what a launch yields from its texts: an invitation code, typed or cut out of a link, and
 * a reminder that is still open.
 */
import { expect, test } from 'vitest'
import { readLaunch } from './launchQuery'

/**
 * The code sits between two other parameters, and its "%25" would come out as "%" if it were
 * decoded.
 */
const link = 'https://join.example/?from=card&jsondata=a+b%25c=&day=1'

test.each([
  ['nothing', {}, { invitation: '' }],
  ['an invitation code', { jsondata: 'a+b%c=' }, { invitation: 'a+b%c=' }],
  ['a scanned invitation link', { q: link }, { invitation: 'a+b%25c=' }],
  ['both: the code wins', { q: link, jsondata: 'own' }, { invitation: 'own' }],
  ['a link without a query', { q: 'https://join.example/' }, { invitation: '' }],
  ['a reminder', { transaction: '{"status":true,"id":7}' }, { invitation: '', reminder: { status: true, id: 7 } }],
  ['a finished reminder', { transaction: '{"status":false}' }, { invitation: '' }],
  ['an unreadable reminder', { transaction: '{"sta%' }, { invitation: '' }],
])('a launch with %s', (_, texts, expected) => {
  expect(readLaunch(texts)).toEqual({ reminder: undefined, ...expected })
})
