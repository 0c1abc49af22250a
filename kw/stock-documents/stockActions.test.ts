/*
 * Checks which actions a stock document offers by direction, status, place and company settings,
 * comparing the names of the offered actions in their order of declaration. `signIn` writes a
 * profile and settings to the storage, and `offered` then asks each action that `stockActions`
 * returns. Before each test the company audits, confirms and ships, and its user may edit; a test
 * that needs something else signs in again first.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import type { UserProfile } from '@/kw/api/session'
import type { Place } from '@/kw/documents/actions/action'
import { store } from '@/platform/storage'
import type { Direction } from './directions'
import { type ActionDocument, stockActions } from './stockActions'

/**
 * Places of the right to edit within the rights text, one for each direction.
 */
const EDIT = { rk: 32, ck: 42 }
/**
 * `lrr` is the name that `signIn` stores, which makes the document the user's own; the case of
 * somebody else overrides it.
 */
const own: ActionDocument = { mid: 1, hpm_id: 1, mvdh: 'RK-1', status: 0, lrr: '王仓管' }
const audited: UserProfile = { isStartRkCheck: true, isStartCkCheck: true, isStartRkComfirm: true, isStartCkComfirm: true }

function signIn(profile: UserProfile, rights: number[] = [], settings: Record<string, string> = {}): void {
  // One character for each of 130 places, counted from zero: the rights 32 and 42 put a '1' at
  // these two places and '0' everywhere else.
  const text = Array.from({ length: 130 }, (_, place) => rights.includes(place) ? '1' : '0').join('')
  // The profile is spread last, so a name or rights of its own would replace those given here.
  store('profile', { name: '王仓管', rights: text, ...profile })
  // A setting is stored together with its group, and 钉钉审核 belongs to another group than the rest.
  store('queryglobal', JSON.stringify(Object.entries(settings).map(([itemID, itemV]) => ({
    gid: itemID === '钉钉审核' ? '全局参数' : '全局设置', itemID, itemV,
  }))))
}

/**
 * Asks `isOffered` alone. An action that the user would be refused still counts, which is why
 * `audit` is listed for a user who holds only the rights to edit.
 */
function offered(document: ActionDocument, direction: Direction, place: Place): string {
  return Object.entries(stockActions(direction, place))
    .filter(([, { isOffered }]) => isOffered(document)).map(([name]) => name).join(' ')
}

beforeEach(() => signIn(audited, [EDIT.rk, EDIT.ck], { 收发货功能: '1' }))

describe('in a company that audits', () => {
  // Each row ends with the names expected in the detail and in the list. The rejected document of
  // somebody else has shipment status 1 as well, yet offers no `ship`, because status -1 rules it
  // out.
  it.each<[what: string, direction: Direction, document: Partial<ActionDocument>, detail: string, list: string]>([
    ['waits for its audit', 'rk', { status: 0 }, 'audit edit copy print remove', 'audit edit copy'],
    ['in review', 'rk', { status: 2 }, 'copy print remove', 'copy'],
    ['rejected', 'rk', { status: -1 }, 'edit resubmit copy print remove', 'edit resubmit copy'],
    ['rejected, of somebody else', 'ck', { status: -1, lrr: '李四', shipmentStatus: 1 }, 'edit copy print remove', 'edit copy'],
    ['waits for the goods', 'ck', { status: 3 }, 'confirm copy print revoke remove', 'confirm copy revoke'],
    ['finished', 'rk', { status: 4 }, 'copy print revoke remove', 'copy revoke'],
    ['finished and not sent', 'ck', { status: 4, shipmentStatus: '1' }, 'ship copy print revoke remove', 'ship copy revoke'],
    ['finished and sent', 'ck', { status: 4, shipmentStatus: 2 }, 'copy print revoke remove', 'copy revoke'],
    ['of a scrap document', 'ck', { status: 0, mType: 5 }, 'edit copy print remove', 'edit copy'],
    ['that nobody may delete', 'rk', { status: 7 }, 'copy print', 'copy'],
  ])('a document that is %s', (_, direction, changes, detail, list) => {
    const document = { ...own, ...changes }
    expect(offered(document, direction, 'detail')).toBe(detail)
    expect(offered(document, direction, 'list')).toBe(list)
  })
})

it.each<[what: string, profile: UserProfile, settings: Record<string, string>, status: number, detail: string, list: string]>([
  ['pushes its audits to a work platform', audited, { 钉钉审核: '1' }, 0, 'push copy print remove', 'push copy'],
  ['does not audit', {}, {}, 4, 'copy print remove', 'copy'],
  ['only confirms', { isStartRkComfirm: true }, {}, 3, 'copy print remove', 'confirm copy'],
  ['only audits', { isStartRkCheck: true }, {}, 3, 'copy print revoke remove', 'copy revoke'],
])('a company that %s, and a user without the right to edit', (_, profile, settings, status, detail, list) => {
  // Replaces the sign-in of `beforeEach`. Without rights `edit` is missing even at status 0, while
  // `remove` stays.
  signIn(profile, [], settings)
  const document = { ...own, status }
  expect(offered(document, 'rk', 'detail')).toBe(detail)
  expect(offered(document, 'rk', 'list')).toBe(list)
})

it('lets goods be sent from both places also where nobody audits', () => {
  signIn({}, [], { 收发货功能: '1' })
  // The same status and shipment as in the table above, but without audits there is no `revoke`.
  const document = { ...own, status: 4, shipmentStatus: '1' }
  expect(offered(document, 'ck', 'detail')).toBe('ship copy print remove')
  expect(offered(document, 'ck', 'list')).toBe('ship copy')
})

it('asks for the rights of the direction', () => {
  signIn(audited, [34, 43])
  // An action without `isAllowed` counts as allowed.
  const mayDo = (name: string, direction: Direction) => stockActions(direction, 'detail')[name]!.isAllowed?.() ?? true
  // Of the two rights one opens the audit of stock-ins and the other the removal of stock-outs;
  // the opposite directions stay refused.
  expect([mayDo('audit', 'rk'), mayDo('audit', 'ck'), mayDo('remove', 'rk'), mayDo('remove', 'ck'), mayDo('copy', 'rk')])
    .toEqual([true, false, false, true, true])
})
