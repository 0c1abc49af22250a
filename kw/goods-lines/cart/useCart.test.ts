/*
 * These tests drive a cart through steps, searches and removals, and read both the whole and the
 * shown part after them. A change puts a new object in the place of the line, so each step takes
 * its line afresh from `shown`.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Kind } from '@/kw/documents/kinds'
import { clearStored } from '@/platform/storage'
import type { DocumentLine } from '../documentLine'
import { useCart } from './useCart'

beforeEach(() => clearStored())

function cartOf(lines: Partial<DocumentLine>[], kind: Kind = 'rk') {
  return useCart(lines.map((line, place) => ({ hpid: place + 1, msl: 1, ...line })), kind)
}

test('the amounts of a line follow its own steps, and no other ones', () => {
  const cart = cartOf([{ msl: 3, dj: 10, zj: 25 }, { msl: 3, dj: 10, zj: 25 }, { msl: 3 }])
  // The step works the amount out anew, 4 at 10 being 40. The like line keeps its 25, although 3
  // at 10 would be 30.
  cart.step(cart.shown.value[0]!, 1)
  expect(cart.all.value.map(({ msl, zj }) => [msl, zj])).toEqual([[4, 40], [3, 25], [3, undefined]])
})

test('what a search does not show stays in the cart', () => {
  const cart = cartOf([{}, {}, {}])
  cart.show(({ hpid }) => hpid === 2)
  cart.step(cart.shown.value[0]!, 1)
  expect(cart.all.value.map(({ msl }) => msl)).toEqual([1, 2, 1])
  expect(cart.shown.value).toHaveLength(1)
})

test('two lines that are alike are two lines', () => {
  const cart = cartOf([{ hpid: 7, msl: 2 }, { hpid: 7, msl: 2 }])
  const [first, second] = cart.shown.value
  // Lines are looked up by identity, so the twin with equal fields is not removed along with this
  // one.
  cart.remove(second!)
  expect(cart.all.value).toEqual([first])
})

test('the last step down removes a line, on a stock count one later', () => {
  const cart = cartOf([{ msl: 1 }, { msl: 0.5 }])
  cart.step(cart.shown.value[0]!, -1)
  // The first line has gone, so this is the one of 0.5: a step down stops at 0 instead of -0.5,
  // and 0 removes it.
  cart.step(cart.shown.value[0]!, -1)
  expect(cart.all.value).toEqual([])

  const count = cartOf([{ msl: 1 }], 'pd')
  // A stock count looks at the quantity before the step: from 1 the line goes to 0 and stays, from
  // 0 it leaves.
  count.step(count.shown.value[0]!, -1)
  expect(count.all.value[0]!.msl).toBe(0)
  count.step(count.shown.value[0]!, -1)
  expect(count.all.value).toEqual([])
})

test('an application keeps one of everything until a line is deleted', () => {
  const cart = cartOf([{ msl: 2.5 }, { hpid: 0 }, { hpid: 0 }], 'cgxq')
  // The quantity goes from 2.5 to 1.5, then to 1 instead of 0.5, and stays there.
  for (let count = 0; count < 3; count += 1) cart.step(cart.shown.value[0]!, -1)
  cart.remove(cart.shown.value[1]!)
  expect(cart.all.value.map(({ hpid, msl }) => [hpid, msl])).toEqual([[1, 1], [0, 1]])
})
