/*
 * Checks which filters reach the server and which fields the drawer offers, for both kinds of
 * account.
 */
import { expect, test } from 'vitest'
import { scrapList } from './scrapList'
import { scrapQuery } from './scrapQuery'

test('a warehouse and a person narrow the list beside their own source alone', () => {
  const { filter } = scrapList('ds', false)
  const chosen = { ...filter, status: 3 as const, warehouse: { id: 7, name: '主仓' }, holder: { id: '李伟', name: '李伟' } }
  // The warehouse and the holder stay chosen throughout while the source varies, so an empty value
  // shows that the query itself has held one back.
  const sent = (id: number | '') => {
    const { orgin, orginCkId, lyMan, status } = scrapQuery({ ...chosen, source: { id, name: '' } }, false)
    return [orgin, orginCkId, lyMan, status]
  }
  expect([sent(''), sent(1), sent(2), sent(3)]).toEqual([['', '', '', 3], [1, '', '李伟', 3], [2, 7, '', 3], [3, '', '', 3]])
  // The untouched filter has status 0, which is sent as an empty string.
  expect(scrapQuery(filter, true)).toMatchObject({ status: '', isMyDoc: true, isPublic: true })
})

test('simple accounts search no other people\'s documents', () => {
  const inDrawer = (kind: 'df' | 'ds', isRequisitioner: boolean) => {
    const { fields, filter } = scrapList(kind, isRequisitioner)
    // Mirrors a drawer: fields meant for the bar alone are left out, and a field without
    // `isOffered` counts as offered. With no source chosen, neither warehouse nor holder appears.
    return fields.filter(({ isBarOnly, isOffered }) => !isBarOnly && (isOffered?.(filter) ?? true)).map(({ key }) => key).join(' ')
  }
  expect(inDrawer('ds', false)).toBe('days number enteredBy department source reason remark')
  expect(inDrawer('ds', true)).toBe('days number department reason remark')
  expect(inDrawer('df', true)).toBe('days number department reason remark')
})
