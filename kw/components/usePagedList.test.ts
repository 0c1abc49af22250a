/*
 * Drives `usePagedList` against two fake servers and checks rows, page numbers and state after the
 * answers. The first server holds each request open until a test answers or refuses it, so answers
 * can arrive out of order and the state in between can be checked. The second answers by itself
 * with at most three rows a page, and its rows can be exchanged between two calls. The list sends
 * its requests synchronously within the call, so tests may read `asked` right after it.
 */
import { describe, expect, it } from 'vitest'
import { RequestEnded } from '@/kw/api/requestEnded'
import { type Page, type PageRequest, usePagedList } from './usePagedList'

/** A server whose answers arrive when the test says so. */
function serverOf(count: number, hasTotal = true) {
  const asked: (PageRequest<string> & { answer: () => Promise<void>, refuse: () => Promise<void> })[] = []
  const load = (request: PageRequest<string>) => new Promise<Page<string>>((resolve, reject) => {
    // One macrotask later the list has worked through its promise chain, so whoever awaits
    // `answer` or `refuse` finds its state up to date.
    const settled = () => new Promise<void>((done) => setTimeout(done))
    const start = (request.page - 1) * request.pageSize
    // Of 5 rows in pages of 2, page 3 starts at 4 and gets min(2, 1) = 1 row, 'a5'. Past the end
    // the length would be negative and is held at 0.
    const rows = Array.from(
      { length: Math.max(0, Math.min(request.pageSize, count - start)) },
      (_, place) => `${request.filter}${start + place + 1}`,
    )
    asked.push({
      ...request,
      answer: () => (resolve({ rows, total: hasTotal ? count : undefined }), settled()),
      refuse: () => (reject(new RequestEnded({ refusal: '无此权限' })), settled()),
    })
  })
  return { asked, load }
}

describe('paged list', () => {
  it.each([true, false])('holds every row once, page after page (total given: %s)', async (hasTotal) => {
    const { asked, load } = serverOf(5, hasTotal)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    void list.reload()
    // In each round the first `loadMore` is ignored, as a request is still running; the one after
    // the answer sends the next page, or nothing once the list is finished. Without a total, page
    // 3 ends it because 1 row is less than 2.
    while (!list.finished) {
      void list.loadMore()
      await asked.at(-1)!.answer()
      void list.loadMore()
    }
    expect(list.rows).toEqual(['a1', 'a2', 'a3', 'a4', 'a5'])
    expect(asked.map(({ page }) => page)).toEqual([1, 2, 3])
  })

  it('drops the answer to an older filter, also when it comes last or fails: who waits for it gets the latest', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    const outdated = list.reload()
    void list.reload('b')
    await asked[1].answer()
    void list.loadMore()
    // The error of the older query is swallowed, and `outdated` goes on to await the latest
    // promise, which by now is page 2 of 'b'.
    await asked[0].refuse()
    expect(list).toMatchObject({ rows: ['b1', 'b2'], loading: 'more', failed: undefined })
    expect(asked[2]).toMatchObject({ page: 2, filter: 'b' })
    void asked[2].answer()
    await outdated
    expect(list.rows).toHaveLength(4)
  })

  it('brings all its rows up to date page by page, or begins anew with the first one', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    // The second `reload` sends pages 1 and 2 at once, so each round answers everything from
    // `sent` on. `restart` forgets the held pages and asks for page 1 alone.
    for (const ask of [list.reload, list.loadMore, list.reload, list.restart]) {
      const sent = asked.length
      void ask()
      await Promise.all(asked.slice(sent).map(({ answer }) => answer()))
    }
    expect(asked.map(({ page, pageSize }) => [page, pageSize])).toEqual([[1, 2], [2, 2], [1, 2], [2, 2], [1, 2]])
    expect(list.rows).toEqual(['a1', 'a2'])
  })

  it('asks for a page that failed again, and for no other', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    void list.reload()
    await asked[0].answer()
    // The expectation is attached before the refusal, so that the rejection already has a handler
    // when it comes.
    const refused = expect(list.loadMore()).rejects.toThrow(RequestEnded)
    await asked[1].refuse()
    await refused
    expect(list).toMatchObject({ rows: ['a1', 'a2'], failed: 'more', refusal: '无此权限', finished: false, loading: undefined })
    void list.retry()
    // Still page 2: the count of held pages rises only when rows are taken in.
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

  it('brings rows that have changed up to date before it goes on', async () => {
    const { asked, load } = serverOf(4)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    void list.reload()
    await asked[0].answer()
    // `loadMore` looks only at the size of this set, so one key is enough to turn 'more' into
    // 'refresh'. A refused refresh leaves the key there.
    list.outdated.add('a1')
    const refused = expect(list.reload()).rejects.toThrow(RequestEnded)
    await asked[1].refuse()
    await refused
    void list.loadMore()
    expect(list.loading).toBe('refresh')
    await asked[2].answer()
    expect([...list.outdated]).toEqual([])
  })

  it('keeps its rows when they cannot be brought up to date, and goes on after them', async () => {
    const { asked, load } = serverOf(9)
    const list = usePagedList(load, { pageSize: 2, filter: 'a' })
    void list.reload()
    await asked[0].answer()
    void list.loadMore()
    await asked[1].answer()
    const refused = expect(list.reload()).rejects.toThrow(RequestEnded)
    await asked[2].answer()
    // One refused page fails the whole refresh, although page 1 has arrived: the rows are replaced
    // only once both are there.
    await asked[3].refuse()
    await refused
    expect(list).toMatchObject({ rows: ['a1', 'a2', 'a3', 'a4'], failed: 'refresh' })

    void list.retry()
    await asked[4].answer()
    await asked[5].answer()
    void list.loadMore()
    expect(asked[6]).toMatchObject({ page: 3, pageSize: 2 })
    await asked[6].answer()
    expect(list.rows).toEqual(['a1', 'a2', 'a3', 'a4', 'a5', 'a6'])
  })
})

describe('paged list beside colleagues', () => {
  /** A server that sends three rows at most, whatever is asked for. */
  function open(ids: number[]) {
    const server = { ids, requests: 0 }
    const list = usePagedList(async ({ page }) => {
      server.requests += 1
      return { rows: server.ids.slice((page - 1) * 3, page * 3).map((id) => ({ id })), total: server.ids.length }
    }, { pageSize: 5, rowKey: 'id' })
    return { server, list, shown: () => list.rows.map(({ id }) => id) }
  }

  it.each([
    ['has taken rows away', [3, 4, 5, 6, 7, 8]],
    ['has added one', [9, 1, 2, 3, 4, 5, 6, 7, 8]],
    ['has put one in front', [4, 1, 2, 3, 5, 6, 7, 8]],
  ])('leaves no row out when somebody %s', async (_, changed) => {
    const { server, list, shown } = open([1, 2, 3, 4, 5, 6, 7, 8])
    await list.reload()
    server.ids = changed
    // In the last case the total stays 8, but page 2 now brings 3, 5, 6, and 3 is there already: 5
    // distinct rows out of 6 make the list read both pages again. In the other two cases the
    // changed total does.
    await list.loadMore()
    expect(shown()).toEqual(changed.slice(0, 6))
    while (!list.finished) await list.loadMore()
    expect(shown()).toEqual(changed)
  })

  it('reaches every row of a server that limits its pages, also after it was brought up to date', async () => {
    const { server, list, shown } = open([1, 2, 3, 4, 5, 6, 7, 8])
    await list.reload()
    await list.loadMore()
    await list.reload()
    expect(shown()).toEqual([1, 2, 3, 4, 5, 6])
    await list.loadMore()
    expect(shown()).toEqual([1, 2, 3, 4, 5, 6, 7, 8])
    // One request each for pages 1 and 2, two for the refresh, one for page 3. Pages of 3 rows
    // fall short of the 5 asked for, yet do not end the list, because a total is given.
    expect(server.requests).toBe(5)
  })
})
