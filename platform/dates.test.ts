/*
 * Checks that the many forms in which servers send a time end in the same local text. Nearly all
 * samples describe one moment, so a wrong unit or time zone shows at once.
 */
import { describe, expect, it } from 'vitest'
import { parseTime, plainTime } from './dates'

/**
 * Months count from 0, so 2 is March. Built from local parts, the moment gives the same expected
 * texts in every time zone.
 */
const morning = new Date(2024, 2, 1, 8, 5, 9)

describe('parseTime', () => {
  // Ten digits are taken for seconds, thirteen for milliseconds. 30 February would roll over to 1
  // March; the changed month gives it away, and each field becomes 0.
  it.each([
    [morning, undefined, '2024-03-01 08:05:09'],
    [morning.getTime(), undefined, '2024-03-01 08:05:09'],
    [morning.getTime() / 1000, undefined, '2024-03-01 08:05:09'],
    [String(morning.getTime() / 1000), undefined, '2024-03-01 08:05:09'],
    [String(morning.getTime()), '{y}-{m}-{d}', '2024-03-01'],
    ['2024-03-01', undefined, '2024-03-01 00:00:00'],
    ['2024/3/1 8:05', undefined, '2024-03-01 08:05:00'],
    ['2024-03-01T08:05:09.123', undefined, '2024-03-01 08:05:09'],
    [morning.toISOString(), undefined, '2024-03-01 08:05:09'],
    [morning, '星期{a}, {yy}年{ym}月 {x} {}', '星期五, 2024年03月 {x} {}'],
    ['2024-02-30', '{y}-{m}-{d}', '0-0-0'],
    ['soon', '{y}-{m}-{d} {h}:{i}:{s}{a}', '0-0-0 0:0:0'],
    ['', '{h}:{i}', '0:0'],
    [null, undefined, null],
    [undefined, undefined, null],
  ])('%j as %j gives %j', (time, template, text) => {
    expect(parseTime(time, template)).toBe(text)
  })
})

// Midnight is dropped as a mere day. Without the T a text stays as it is, even if it is a time.
it.each([
  ['2024-03-01T00:00:00', '2024-03-01'], ['2024-03-01T08:05:09.1234567', '2024-03-01 08:05:09'], ['2024-03-01 08:05', '2024-03-01 08:05'], [null, ''], ['红', '红'], [3, '3'],
])('plainTime of %j is %j', (value, text) => expect(plainTime(value)).toBe(text))
