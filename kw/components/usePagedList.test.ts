import { describe, expect, it } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { type Page, type PageRequest, usePagedList } from './usePagedList'

/** A server whose answers arrive when the test says so. */
function serverOf(count: number, hasTotal = true) {
  const asked: (PageRequest<string> & { answer: () => Promise<void>, refuse: () => Promise<void> })[] = []
  const load = (request: PageRequest<string>) => new Promise<Page<string>>((resolve, reject) => {
    const settled = () => new Promise<void>((done) => setTimeout(done))
    const start = (request.page - 1) * request.pageSize
    const rows = Array.from(
      { length: Math.max(0, Math.min(request.pageSize, count - start)) },
      (_, place) => `${request.filter}${start + place + 1}`,
    )
    asked.push({
      ...request,
      answer: () => (resolve({ rows, total: hasTotal ? count : undefined }), settled()),
      refuse: () => (reject(new RequestEnded(true, '无此权限')), settled()),
    })
  })
  return { asked, load }
}

describe('paged list', () => {
  it.each([true, false])('holds every row once, page after page (total given: %s)', async (hasTotal) => {
    const { asked, load } = serverOf(5, hasTotal)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    void list.reload()
    while (!list.finished) {
      void list.loadMore()
      await asked.at(-1)!.answer()
      void list.loadMore()
    }
    expect(list.rows).toEqual(['a1', 'a2', 'a3', 'a4', 'a5'])
    expect(asked.map(({ page }) => page)).toEqual([1, 2, 3])
  })

  it('drops the answer to an older filter, also when it comes last or fails', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    const outdated = list.reload()
    void list.reload('b')
    await asked[1].answer()
    void list.loadMore()
    const failure = expect(outdated).rejects.toThrow(RequestEnded)
    await asked[0].refuse()
    await failure
    expect(list).toMatchObject({ rows: ['b1', 'b2'], loading: 'more', failed: undefined })
    expect(asked[2]).toMatchObject({ page: 2, filter: 'b' })
  })

  it('brings all its rows up to date, or begins anew with the first page', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    for (const ask of [list.reload, list.loadMore, list.reload, list.restart]) {
      void ask()
      await asked.at(-1)!.answer()
    }
    expect(asked.map(({ page, pageSize }) => [page, pageSize])).toEqual([[1, 2], [2, 2], [1, 4], [1, 2]])
    expect(list.rows).toEqual(['a1', 'a2'])
  })

  it('asks for a page that failed again, and for no other', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    void list.reload()
    await asked[0].answer()
    const refused = expect(list.loadMore()).rejects.toThrow(RequestEnded)
    await asked[1].refuse()
    await refused
    expect(list).toMatchObject({ rows: ['a1', 'a2'], failed: 'more', refusal: '无此权限', finished: false, loading: undefined })
    void list.retry()
    expect(asked[2].page).toBe(2)
    await asked[2].answer()
    expect(list).toMatchObject({ rows: ['a1', 'a2', 'a3', 'a4'], failed: undefined, finished: true })
  })

  it('takes an answer without rows for an empty list', async () => {
    const list = usePagedList(async () => ({ total: 0 }) as Page<string>)
    await list.reload()
    expect(list).toMatchObject({ rows: [], finished: true, failed: undefined })
  })

  it('leaves no rows of the old filter under a new one that was refused', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { filter: 'a' })
    void list.reload()
    await asked[0].answer()
    const refused = expect(list.reload('b')).rejects.toThrow(RequestEnded)
    await asked[1].refuse()
    await refused
    expect(list).toMatchObject({ rows: [], total: undefined, failed: 'start' })
  })

  it('is brought up to date where it is: as many rows, and the next page after them', async () => {
    const { asked, load } = serverOf(9)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    void list.reload()
    await asked[0].answer()
    for (const page of [1, 2]) {
      void list.loadMore()
      await asked[page].answer()
    }
    const refused = expect(list.reload()).rejects.toThrow(RequestEnded)
    await asked[3].refuse()
    await refused
    expect(list).toMatchObject({ rows: ['a1', 'a2', 'a3', 'a4', 'a5', 'a6'], failed: 'refresh' })

    void list.retry()
    expect(asked[4]).toMatchObject({ page: 1, pageSize: 6 })
    await asked[4].answer()
    void list.loadMore()
    expect(asked[5]).toMatchObject({ page: 4, pageSize: 2 })
    await asked[5].answer()
    expect(list.rows).toHaveLength(8)
  })

  it('shows a row once though a newer one has pushed it onto the next page', async () => {
    const pages = [[{ id: 3 }, { id: 2 }], [{ id: 2 }, { id: 1 }]]
    const list = usePagedList(async ({ page }) => ({ rows: pages[page - 1] ?? [], total: 4 }), { pageSize: 2, rowKey: 'id' })
    await list.reload()
    await list.loadMore()
    expect(list.rows.map(({ id }) => id)).toEqual([3, 2, 1])
  })
})
