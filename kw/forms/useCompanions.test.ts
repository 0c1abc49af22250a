/*
 * Runs useCompanions on plain objects instead of a form and compares the whole record after bring,
 * begin and follow. A value counts as brought only while it equals what the partner brought;
 * anything else is treated as typed and has to survive. The draft is mocked away, so each call of
 * useCompanions starts with nothing brought.
 */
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
  // An id puts back what was taken, but only into empty places: the contact returns, while 138
  // stays instead of 139.
  follow({ id: 7, name: '海门五金' })
  expect(header).toEqual({ contact: '李经理', phone: '138', custom: { res1: '工商银行' } })
  follow(typed)
  expect(header).toEqual({ contact: '', phone: '138', custom: { res1: '' } })
})

const own = { contact: '李经理', phone: '139' }

test.each([
  ['chosen before him', false], ['with whom a stored record comes', true],
])('whoever has no contact does not keep that of the partner %s', async (_, isStored) => {
  const header = isStored ? { ...own } : { contact: '', phone: '' }
  const { begin, bring } = useCompanions(() => header)
  if (isStored) await begin(Promise.resolve(own))
  else bring(own)
  // The old contact still equals what was brought, so it is emptied before the new phone is filled
  // in, although the new partner brings no contact.
  bring({ phone: '138' })
  expect(header).toEqual({ contact: '', phone: '138' })
  header.contact = '王师傅'
  bring({ phone: '' })
  expect(header).toEqual({ contact: '王师傅', phone: '' })
})

test.each([
  ['nothing', { contact: '', phone: '' }, { contact: '', phone: '' }],
  ['what is his', own, { contact: '', phone: '' }],
  ['what somebody has typed', { contact: '王师傅', phone: '137' }, { contact: '王师傅', phone: '137' }],
  ['some of each', { contact: '王师傅', phone: '139' }, { contact: '王师傅', phone: '' }],
])('of a stored record with %s, only what is his goes with the partner, however late it is known', async (_, stored, left) => {
  for (const isLate of [false, true]) {
    const header = { ...stored }
    const { begin, follow } = useCompanions(() => header)
    const isKnown = begin(Promise.resolve(own))
    // When late, follow finds nothing brought yet and takes nothing; begin then has to do it once
    // the data is there.
    if (!isLate) await isKnown
    follow({ id: '', name: '海门五金行' })
    await isKnown
    expect(header).toEqual(left)
    follow({ id: 7, name: '海门五金' })
    expect(header).toEqual(stored)
  }
})

test('an address gives way to that of another customer unless somebody has typed it', () => {
  for (const [address, expected] of [['滨江路 8 号', '科技路 1 号'], ['工地东门', '工地东门'], ['', '科技路 1 号']]) {
    for (const isTypedOver of [false, true]) {
      const note = { address: '', phone: '' }
      const { bring, follow } = useCompanions(() => note)
      bring({ address: '滨江路 8 号', phone: '139' })
      // The old address is emptied before the offer is considered, so 科技路 1 号 finds a free place;
      // 工地东门 differs from what was brought and blocks it. With isTypedOver, follow has already
      // emptied it, and bring must come to the same result.
      note.address = address!
      if (isTypedOver) follow({ id: '', name: '海门' })
      bring({ phone: '138' }, { address: '科技路 1 号' })
      expect(note).toEqual({ address: expected, phone: '138' })
    }
  }
})
