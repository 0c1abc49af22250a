import { expect, test } from 'vitest'
import { readLaunch } from './launchQuery'

const link = 'https://join.example/?from=card&jsondata=a+b%25c=&day=1'

test.each([
  ['nothing', {}, { invitation: '', staysHere: false }],
  ['an invitation code', { jsondata: 'a+b%c=' }, { invitation: 'a+b%c=', staysHere: false }],
  ['a scanned invitation link', { q: link }, { invitation: 'a+b%25c=', staysHere: false }],
  ['both: the code wins', { q: link, jsondata: 'own' }, { invitation: 'own', staysHere: false }],
  ['a link without a query', { q: 'https://join.example/' }, { invitation: '', staysHere: false }],
  ['a reminder', { transaction: '{"status":true,"id":7}' }, { invitation: '', staysHere: true, reminder: { status: true, id: 7 } }],
  ['a finished reminder', { transaction: '{"status":false}' }, { invitation: '', staysHere: true }],
  ['an unreadable reminder', { transaction: '{"sta%' }, { invitation: '', staysHere: true }],
])('a launch with %s', (_, texts, expected) => {
  expect(readLaunch(texts)).toEqual({ reminder: undefined, ...expected })
})
