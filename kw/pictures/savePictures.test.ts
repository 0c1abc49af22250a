// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { type LoginInfo, storeSession } from '@/kw/api/session'
import { api } from '@/kw/api/urls'
import { showModal } from '@/platform/feedback'
import { pictureFile } from '@/platform/pictures'
import { store } from '@/platform/storage'
import type { ImageItem } from './imageItem'
import { carryOut } from './pictureSave'
import { addPictures, savePictures } from './savePictures'

/**
 * Vitest lifts the vi.mock calls above the imports, so what their factories use has to be hoisted,
 * too.
 */
const { sent, upload, answered } = vi.hoisted(() => ({ sent: [] as unknown[][], upload: vi.fn(), answered: vi.fn() }))
vi.mock('@/kw/api/http', () => ({
  behindScreens: (ask: () => unknown) => ask(),
  httpRequest: async ({ url, data }: { url: string, data: unknown }) => {
    sent.push([url, data])
    // A status of true counts as stored, because isStored compares Number(status) with 1.
    return { data: { status: true, resData: answered() } }
  },
  uploadFile: upload,
  login: vi.fn(),
}))
vi.mock('@/platform/feedback', () => ({ loadingWhile: (_: string, work: unknown) => work, showModal: vi.fn() }))

/**
 * An id that isn't empty makes a picture a stored one; the empty id of those from `added` is what
 * isNew goes by.
 */
const stored = (id: number): ImageItem => ({ id, ImageURL: `https://pictures.example/${id}.jpg` })
const added = (name: string): ImageItem => ({ id: '', ImageURL: `blob:${name}`, pathArr: { path: `blob:${name}`, name } })

beforeEach(() => {
  sent.length = 0
  // With this setting, types 1 and 2 are saved under the negative id: owner 40 becomes hpid -40,
  // while the user with owner 8 keeps 8.
  store('queryglobal', JSON.stringify([{ gid: '全局参数', itemID: '单据审核', itemV: '1' }]))
  // Takes the set out of the address again, so that the tests can compare it as an object. An
  // upload whose address has none is noted with undefined in its place.
  upload.mockReset().mockImplementation(async ({ url, path }: { url: string, path?: string }) => {
    const [address, set] = url.split('?jsondata=')
    sent.push([address, path, set && JSON.parse(decodeURIComponent(set))])
    return { status: 1 }
  })
  vi.mocked(showModal).mockReset().mockResolvedValue(true)
  answered.mockReset()
})

// Each row holds the changes and then all requests they may cause, in order. Removed ids travel
// with an upload where there is one, so batchdelpic is only expected where none is sent. For a
// copy, delids stays empty, as the source keeps its pictures.
test.each<[string, Parameters<typeof savePictures>[0], unknown[][]]>([
  ['nothing has changed', { owner: 5, type: 3, list: [stored(11)] }, []],
  ['one was taken away', { owner: 5, type: 3, list: [stored(11)], removed: [12] }, [[api.batchdelpic, { picids: [12] }]]],
  [
    'two were taken away and one came, beside a file, on an audited document',
    { owner: 40, type: 2, list: [added('x.jpg'), stored(11)], removed: [12, 13], files: [14] },
    [[api.edithpimg_2_0, 'blob:x.jpg', { hpid: -40, type: 2, remianids: [11, 14], ords: ['x.jpg', 11, 14], delids: [12, 13] }]],
  ],
  [
    'the document is a copy that left one picture out',
    { owner: 41, type: 1, list: [stored(11)], removed: [12], isNewDocument: true },
    [[api.copydocimagedelandord, { hpid: -41, type: 1, imageType: 1, remianids: [11], ords: [11], delids: [] }]],
  ],
  [
    'a user has got another picture',
    { owner: 8, type: 10, list: [added('me.jpg')], removed: [12] },
    [[api.edithpimg_2_0, 'blob:me.jpg', { hpid: 8, type: 10, remianids: [], ords: [], delids: [12] }]],
  ],
  [
    'the pictures of an item were put in another order',
    { owner: 6, list: [stored(12), stored(11)] },
    [[api.edithpimg_3_0, undefined, { hpid: 6, remianids: [12, 11], ords: [12, 11], delids: [] }]],
  ],
])('the server hears what is needed when %s', async (_, changes, requests) => {
  expect(await savePictures(changes)).toEqual([])
  expect(sent).toEqual(requests)
})

// Removed ids normally go along with an upload that arrives. Here none does, so as many pictures
// are missing as were added, and change has to send batchdelpic itself.
test('what was taken away is gone, though no new picture could be stored', async () => {
  upload.mockResolvedValue({ status: 0 })
  vi.mocked(showModal).mockResolvedValue(false)
  const x = added('x')
  expect(await savePictures({ owner: 5, type: 3, list: [x], removed: [12] })).toEqual([x])
  expect(sent.at(-1)).toEqual([api.batchdelpic, { picids: [12] }])
})

test('only what was not stored is sent again, until the user has enough', async () => {
  const [x, y, z] = [added('x'), added('y'), added('z')]
  // Only z is stored. The first answer of the user repeats x and y, the second gives them up,
  // which makes five uploads in all.
  upload.mockImplementation(async ({ path }: { path: string }) => ({ status: path === z.ImageURL ? 1 : 0, msg: '空间已满' }))
  vi.mocked(showModal).mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  expect(await addPictures({ owner: 7, type: 4, list: [x, y, z] })).toEqual([x, y])
  expect(upload.mock.calls.map(([{ path }]) => path)).toEqual(['blob:x', 'blob:y', 'blob:z', 'blob:x', 'blob:y'])
  // Taken back by the next screen, they would be lost.
  expect(vi.mocked(showModal).mock.lastCall![0]).toMatchObject({ content: '2张图片未能保存：空间已满', isOfAnyScreen: true })
})

test('a slow line carries each picture within its limit of time', async () => {
  vi.useFakeTimers()
  let underWay = 0
  upload.mockImplementation(async () => {
    underWay += 1
    // The more uploads are under way, the longer a new one takes: the first 14 s, the second 28 s.
    // A fifth would need 70 s, is cut off at 60 s and counts as failed. After a lone picture that
    // took 14 s, sendAll allows floor(15000 * 1 / 14000) = 1 for the next batch.
    const time = underWay * 14_000
    await new Promise((resolve) => { setTimeout(resolve, Math.min(time, 60_000)) })
    underWay -= 1
    return { status: time < 60_000 ? 1 : 0 }
  })
  const end = addPictures({ owner: 7, type: 4, list: ['a', 'b', 'c', 'd', 'e', 'f'].map(added) })
  // The timers have to run before `end` is awaited, since the uploads wait for them. The async
  // variant also reaches those that are set only after an earlier batch has ended.
  await vi.runAllTimersAsync()
  expect(await end).toEqual([])
  expect(upload).toHaveBeenCalledTimes(6)
  vi.useRealTimers()
})

test('no picture goes out in the name of who has signed in since', async () => {
  const signIn = (userid: string) => storeSession({ profile: { userid } } as LoginInfo)
  signIn('admin')
  // The account changes while the copy request is being answered. The guard in takeOver then
  // throws before any upload, and finish turns that into undefined, not an empty list, because the
  // save is still waiting.
  answered.mockImplementationOnce(() => signIn('keeper'))
  expect(await savePictures({ owner: 41, type: 1, list: [added('x')], isNewDocument: true })).toBeUndefined()
  expect(upload).not.toHaveBeenCalled()
})

test('a later run finds copied pictures that have arrived, and sends the others', async () => {
  const copied = (id: number) => ({ ...stored(id), fileName: 'plan.jpg' })
  vi.stubGlobal('fetch', async () => new Response('x'))
  // Ids 21 and 22 are not among those of the list, so both rows count as arrived. Both copies are
  // called plan.jpg, and namesToSend makes the second plan-2.jpg; that name is not there yet, so
  // only this copy is sent.
  answered.mockReturnValue({ rows: [{ id: 21, fileName: 'x' }, { id: 22, fileName: 'plan.jpg' }] })
  const list = [added('x'), copied(11), copied(12)]
  expect(await carryOut({ hpid: 7, type: 4, list, removed: [], files: [], way: 'add' }, true)).toEqual([])
  expect(upload.mock.calls.map(([{ path }]) => pictureFile(path)?.name)).toEqual(['plan-2.jpg'])
})
