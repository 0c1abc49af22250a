/*
 * Checks which actions each status offers in the list and on the detail screen, and how often the
 * guide for taking goods down appears. Rights and settings come from the store, while dialogs and
 * the execute request are mocked.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { executescrap, type ScrapStatus } from '@/kw/api/scrapApi'
import { offeredActions } from '@/kw/components/recordActions'
import type { Place } from '@/kw/documents/actions/action'
import * as feedback from '@/platform/feedback'
import { store } from '@/platform/storage'
import { scrapActions } from './scrapActions'
import type { ScrapKind } from './scrapKinds'

vi.mock('@/platform/feedback', () => ({ showOverlay: vi.fn(), showModal: vi.fn(), showToast: vi.fn() }))
// Keeps the rest of the module real, since `scrapKinds` imports its requests from there, too.
vi.mock('@/kw/api/scrapApi', async (original) => ({ ...await original<object>(), executescrap: vi.fn() }))

const allRights = '1'.repeat(240)

// Restores full rights and empty settings, because some tests below overwrite both.
beforeEach(() => {
  store('profile', { rights: allRights, RightsString: allRights })
  store('queryglobal', '[]')
})

const offered = (kind: ScrapKind, place: Place, status: ScrapStatus) =>
  offeredActions(scrapActions(kind, place), { id: 1, orderIndex: 'BF-1', status, orgin: 2 }).map(({ text }) => text).join(' ')

test.each<[ScrapKind, ScrapStatus, string, string]>([
  ['df', 1, '审核', '审核 修改 删除'],
  ['df', 2, '', '删除'],
  ['df', 3, '审核', '审核 修改 删除'],
  ['df', 4, '执行', '执行 撤销 删除'],
  ['df', 5, '', '撤销 删除'],
  ['ds', 3, '审核', '审核 修改 删除'],
  ['ds', 4, '', '撤销 删除'],
])('%s at status %i: the list offers "%s", the detail "%s"', (kind, status, inList, inDetail) => {
  // The list offers only auditing and executing, while the detail screen adds editing, revoking
  // and deleting.
  expect([offered(kind, 'list', status), offered(kind, 'detail', status)]).toEqual([inList, inDetail])
})

test('where approvals are pushed, nobody audits here; those who may not are still offered it', () => {
  store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '钉钉审核', itemV: '1' }]))
  // Without any rights the actions are still offered: a missing right is reported when one is run,
  // not by hiding it.
  store('profile', { rights: '', RightsString: '' })
  expect([offered('df', 'list', 1), offered('ds', 'detail', 3)]).toEqual(['发起审核', '发起审核 修改 删除'])
})

test.each<[Place, number]>([['list', 2], ['detail', 1]])(
  'on the %s, whoever has taken the goods off their shelves is asked so %i times: again only after a no', async (place, times) => {
    store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '钉钉审核', itemV: '1' }]))
    vi.mocked(feedback.showOverlay).mockReset().mockResolvedValue(true)
    // The value given once comes first: the first confirmation is declined, later ones are
    // accepted.
    vi.mocked(feedback.showModal).mockResolvedValue(true).mockResolvedValueOnce(false)
    // Used up by the second run, as the first never gets as far as sending.
    vi.mocked(executescrap).mockRejectedValueOnce(new Error('refused'))
    const { execute } = scrapActions('df', place)
    const run = () => execute!.run({ id: 1, orderIndex: 'BF-1', status: 4, orgin: 2 }, {} as never)
    // The three runs follow one another: declined, refused by the server, successful.
    // `Promise.resolve` is there because `run` may also return something other than a promise.
    expect([await run(), await Promise.resolve(run()).catch(() => 'refused'), await run()]).toEqual([false, 'refused', true])
    // In the list the declined first run doesn't count, so the second shows the guide again; the
    // refused request does count, so the third doesn't. On the detail screen one showing covers
    // all three.
    expect(feedback.showOverlay).toHaveBeenCalledTimes(times)
  },
)
