/*
 * Runs the loading and editing functions of the trees against a mocked `httpRequest` and compares
 * the requests they make. Partner types are not in the table because they have no editor.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { TreeName } from '@/kw/components/pick'
import { trees } from './trees'

const { httpRequest } = vi.hoisted(() => ({ httpRequest: vi.fn() }))
vi.mock('@/kw/api/http', () => ({ httpRequest, login: vi.fn() }))

beforeEach(() => httpRequest.mockReset())

function requests() {
  // Keeps what follows the last slash of the address, including a query.
  return httpRequest.mock.calls.map(([{ url, data }]) => [url.replace(/.*\//, ''), data])
}

// The name A&B shows the difference between the calls: it must be escaped where it travels in the
// query, but goes unchanged in a body.
test.each<[TreeName, unknown[]]>([
  ['dep', [
    ['depQuery', { depid: 7 }],
    ['addDep', { addtype: 0, hplbtext: 'A', pid: 0 }],
    ['addDep', { addtype: 1, hplbtext: 'A', pid: 7 }],
    ['DepUpdate?depid=7&depname=A%26B', undefined],
    ['depDel_1_0', { ids: [7] }],
  ]],
  ['hplx', [
    ['hplbQuery', { id: 7, isShowNoAllocate: true }],
    ['addHplb', { addtype: 0, hplbtext: 'A', pid: 0 }],
    ['addHplb', { addtype: 1, hplbtext: 'A', pid: 7 }],
    ['HplbUpdate?hplbid=7&hplbname=A%26B', undefined],
    ['hplbDel_1_0', { ids: [7] }],
  ]],
  ['xmlxdy', [
    ['bindprojecttype', { pid: 7 }],
    ['addprojecttype', { projectType: 1, projectTypeName: 'A', pid: 0 }],
    ['addprojecttype', { projectType: 2, projectTypeName: 'A', pid: 7 }],
    ['updateproject', { projectId: 7, projectName: 'A&B' }],
    ['delprojecttype', { ids: [7] }],
  ]],
])('%s sends what the server expects', (name, expected) => {
  const { load, editor } = trees[name]
  // Nothing is awaited, so each request has to be made within the call itself, and the calls here
  // must keep the order of the expected list.
  void load(7)
  void editor!.add('A')
  void editor!.add('A', 7)
  void editor!.rename(7, 'A&B')
  void editor!.remove(7)
  expect(requests()).toEqual(expected)
})
