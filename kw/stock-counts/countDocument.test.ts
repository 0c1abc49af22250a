/*
 * Checks how book quantities from the server are merged into the lines of a count, and what is
 * sent where a figure is missing. The three shared lines differ in item, batch and stock, so a row
 * can mean one or several of them by what it names. They can be shared because `withBooks` returns
 * new lines and leaves these as they are.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from '@/kw/goods-lines'
import { countBody, withBooks } from './countDocument'

const lines: DocumentLine[] = [
  { hpid: 1, kws: 'A-01', batchcode: 'X', kcsl: 5, msl: 0 },
  { hpid: 1, kws: 'A-01', batchcode: 'Y', kcsl: 6, msl: 6 },
  { hpid: 2, kcsl: null, msl: 3 },
]

// In the first case both rows fit both lines of item 1, and the last one, 8, wins; the id '1'
// matches although it is a string. `formerStock` is undefined where no row fitted, and 0 where a
// line that was changed had null.
test.each([
  ['an item alone', [{ hpid: '1', msl: 7 }, { hpid: '1', msl: 8 }], [8, 8, null], [5, 6, undefined]],
  ['its place and batch', [{ hpid: 1, msl: 4, kws: 'A-01', batchcode: 'Y' }], [5, 4, null], [undefined, 6, undefined]],
  ['no place, where the line has none', [{ hpid: 2, msl: 9, kws: '', batchcode: '' }], [5, 6, 9], [undefined, undefined, 0]],
])('books that name %s change the lines they mean', (_, rows, books, former) => {
  const reviewed = withBooks(lines, rows)
  expect(reviewed.map(({ kcsl }) => kcsl)).toEqual(books)
  expect(reviewed.map(({ formerStock }) => formerStock)).toEqual(former)
})

// With a place the figure goes into `kwNumber` and `bckkc` keeps its 9; without one it goes into
// `bckkc`.
test('what the books hold now is the stock of the place, too', () => {
  const counted = { hpid: 1, msl: 3, kcsl: 5, bckkc: 9 }
  const [onShelf, anywhere] = withBooks([{ ...counted, kws: 'A-01', kwNumber: 5 }, counted], [{ hpid: 1, msl: 4 }])
  expect([onShelf, anywhere]).toMatchObject([{ kcsl: 4, kwNumber: 4, bckkc: 9 }, { kcsl: 4, bckkc: 4 }])
  // Where the server names others the next time, these are still known.
  expect(withBooks([onShelf!], [])).toMatchObject([{ kcsl: 4, isReviewed: true, formerStock: undefined }])
})

test('counted nothing is sent as 0, and so are books without a figure', () => {
  const { pddetails } = countBody({ mvdt: '2024-3-5', mvdh: '', warehouse: { id: 4, name: '主仓' }, bz: '', lines })
  expect(pddetails.map(({ zmsl, pdsl }) => [zmsl, pdsl])).toEqual([[5, 0], [6, 6], [0, 3]])
})
