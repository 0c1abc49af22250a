import { expect, test, vi } from 'vitest'
import { useCompanions } from './useCompanions'

vi.mock('@/platform/navigation', () => ({ useDraft: vi.fn() }))

test('contact and telephone go with the partner to whom they belong, and come back with him; what was typed stays', () => {
  const header = { contact: '', phone: '', custom: { res1: '' } }
  const { bring, follow } = useCompanions((name) => name in header.custom ? header.custom : header)
  const typed = { id: '', name: '海门五金行' }
  bring({ contact: '李经理', phone: '139', res1: '工商银行' })
  follow(typed)
  expect(header).toEqual({ contact: '', phone: '', custom: { res1: '' } })
  header.phone = '138'
  follow({ id: 7, name: '海门五金' })
  expect(header).toEqual({ contact: '李经理', phone: '138', custom: { res1: '工商银行' } })
  follow(typed)
  expect(header).toEqual({ contact: '', phone: '138', custom: { res1: '' } })
})

test.each([
  ['chosen before him', false], ['with whom a stored record comes', true],
])('whoever has no contact does not keep that of the partner %s', (_, isFirst) => {
  const his = { contact: '李经理', phone: '139' }
  const header = isFirst ? his : { contact: '', phone: '' }
  const { begin, bring } = useCompanions(() => header)
  if (isFirst) begin({ id: 7, name: '海门五金' }, ['contact', 'phone'])
  else bring(his)
  bring({ phone: '138' })
  expect(header).toEqual({ contact: '', phone: '138' })
  header.contact = '王师傅'
  bring({ phone: '' })
  expect(header).toEqual({ contact: '王师傅', phone: '' })
})
