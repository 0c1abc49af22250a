/*
 * Checks which actions a user may take on the documents of each kind in the table, and what an
 * audit does when the server refuses it. Both tests set `user.rights`, which the mocked `hasRight`
 * reads, and then build a kind's actions with its `make`. The first grants one right at a time,
 * the second runs the audit against an `httpRequest` that turns down changes.
 */
import { expect, test, vi } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import type { Right } from '@/kw/company/rights'
import { demandActions } from '@/kw/demands/demandActions'
import type { Actions, Scene } from '@/kw/documents/actions/action'
import { type Kind, type KindFacts, kinds } from '@/kw/documents/kinds'
import { orderActions } from '@/kw/orders/orderActions'
import { scrapActions } from '@/kw/scrap/scrapActions'
import { stockActions } from '@/kw/stock-documents/stockActions'
import { transferActions } from '@/kw/transfers/transferActions'
import { showToast } from '@/platform/feedback'

/**
 * Hoisted because `vi.mock` factories run before the module's own constants exist. Undefined
 * rights allow everything, an empty list nothing.
 */
const user = vi.hoisted(() => ({ rights: undefined as string[] | undefined }))
vi.mock('@/kw/company/rights', async (original) => ({
  ...await original<object>(), hasRight: (right: Right) => user.rights?.includes(right) ?? true,
}))
vi.mock('@/platform/feedback', async (original) => ({
  ...await original<object>(), showToast: vi.fn(async () => {}), showModal: vi.fn(async () => true),
}))
/** Whatever would change something is refused. */
vi.mock('@/kw/api/http', () => ({
  httpRequest: async ({ isChange }: { isChange?: boolean }) => {
    // The refusal comes a tick late, so an audit that does not wait for its request would get
    // ahead of it.
    await Promise.resolve()
    if (isChange) throw new RequestEnded()
    return { data: { status: true, resData: { rows: [], moveds: [] } } }
  },
}))

const actions: [Kind, () => unknown][] = [
  ['cg', () => orderActions('cg', 'detail', { isRequisitioner: false })],
  ['xs', () => orderActions('xs', 'detail', { isRequisitioner: false })],
  ['ly', () => orderActions('ly', 'detail', { isRequisitioner: false })],
  ['rk', () => stockActions('rk', 'detail')], ['ck', () => stockActions('ck', 'detail')],
  ['db', () => transferActions('detail')], ['cgxq', () => demandActions('detail')],
  ['df', () => scrapActions('df', 'detail')], ['ds', () => scrapActions('ds', 'detail')],
]

test.each(actions)('whoever may do one thing alone with documents of the kind %s may do just that', (kind, make) => {
  const deeds = Object.entries((kinds[kind] as KindFacts).rights)
  for (const [, right] of deeds) {
    user.rights = [right]
    const allowed = Object.entries(make() as Actions<object>).filter(([name, { isAllowed }]) => name in kinds[kind].rights && isAllowed?.())
    // Several deeds may share one right, so all of those are expected together; a deed without an
    // action here, or whose action has no `isAllowed`, is not.
    const expected = deeds.filter(([deed, needed]) => needed === right && (make() as Actions<object>)[deed]?.isAllowed)
    expect(allowed.map(([name]) => name).sort(), right).toEqual(expected.map(([deed]) => deed).sort())
  }
})

test.each(actions)('no audit of the kind %s is said to be done before the server has taken it', async (_, make) => {
  user.rights = undefined
  const { audit } = make() as Actions<object>
  // Nothing has changed since the document was seen, and the dialog passes it at once, handing on
  // whatever `send` throws.
  const scene = {
    reread: async () => ({ isAsSeen: true }),
    audit: async ({ send }) => await send({ hasPassed: true, remark: '' }) === true,
  } as Scene<object>
  await expect(audit!.run({ id: 1, mid: 1 }, scene)).rejects.toThrow(RequestEnded)
  expect(showToast).not.toHaveBeenCalled()
})
