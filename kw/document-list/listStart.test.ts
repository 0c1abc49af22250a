/*
 * Checks `listStart` with a table in which each row names an opening, gives its query and lists
 * only what differs from `everything`.
 */
import { expect, test } from 'vitest'
import { Query } from '@/platform/navigation'
import { listStart } from './listStart'

const everything = { isOwnOnly: false, partnerName: '', status: undefined, days: { from: '', to: '' } }

// With an empty `dwName` the tab in `current1` is ignored, hence 0 and not 1. A single `day`
// becomes both ends of `days`.
test.each([
  ['the home grid', {}, { tab: 0 }],
  ['the statistics', { kanbancur: '2' }, { tab: 2 }],
  ['a customer', { current1: '1', dwName: '百佳超市' }, { tab: 1, partnerName: '百佳超市' }],
  ['nobody in particular', { current1: '1', dwName: '' }, { tab: 0 }],
  ['the own documents', { current: '3', ismydoc: 'true' }, { tab: 3, isOwnOnly: true }],
  ['what waits for its audit', { cur: '0', status: '0' }, { tab: 0, status: 0 }],
  ['the form of a document that was dated back', { cur: '1', status: '3', day: '2024-03-01' }, {
    tab: 1, status: 3, days: { from: '2024-03-01', to: '2024-03-01' },
  }],
  ['a tab that is not there', { current: '9' }, { tab: 0 }],
])('opened from %s', (_, query, expected) => {
  expect(listStart(new Query(query, {}))).toEqual({ ...everything, ...expected })
})
