/*
 * Checks the dictionary lookup: what each language code shows, how texts follow a switch, and how
 * words change with their place or number. Two further cases guard the English table itself, one
 * by searching the client's source for texts without an entry, the other by translating each text
 * twice. The language is state of the module that all cases share, so each one starts from Chinese
 * and switches by itself.
 */
import { beforeEach, expect, test } from 'vitest'
import { computed } from 'vue'
import { activeLanguage, countOf, lineCount, setLanguage, t, wordFor } from './index'
import english from './en_US'

beforeEach(() => setLanguage('zh_CN'))

test('Chinese texts show as written, but for the hint in the note field', () => {
  expect(['提示', '首页', '视频教程', '没有这一条'].map(t)).toEqual(['提示', '首页', '视频教程', '没有这一条'])
  expect(t('填写备注')).toBe('填写备注...')
})

test('texts on the screen follow a switch to English and back', async () => {
  const title = computed(() => t('提示'))
  expect(title.value).toBe('提示')

  // Not awaited at first: the language code changes at once, while the texts follow only when the
  // table has arrived.
  const arrival = setLanguage('en_US')
  expect(activeLanguage()).toBe('en_US')
  await arrival
  expect(title.value).toBe('Note')

  await setLanguage('zh_CN')
  expect(title.value).toBe('提示')
})

test('English wording that other texts are composed with', async () => {
  await setLanguage('en_US')
  expect(`${t('共')}12${t('条')}`).toBe('Total12 ')
  expect(`${t('由')}Li${t('于')}2024-05-01${t('创建')}`.trim()).toBe('Li 2024-05-01Created')
  expect(`1234.50${t('万')}`).toBe('1234.5010k')
  expect(t('可上传' + 10 + '张图片')).toBe('Upload 10 pictures')
  // The lookup sees the finished text, number included. There is an entry for 10 pictures but none
  // for 7, so that one stays Chinese.
  expect(t('可上传' + 7 + '张图片')).toBe('可上传7张图片')
})

test('a word says what it does in its place', async () => {
  await setLanguage('en_US')
  // wordFor looks up the question and the word run together before the word alone, so 取消 can read
  // "Keep" below one question and "Cancel" below another.
  expect(['是否撤销单据？', '是否删除该单据？'].map((question) => [wordFor(question, '取消'), wordFor(question, '确定')]))
    .toEqual([['Keep', 'Revoke'], ['Cancel', 'OK']])
  // The total word 共 is looked up as 多条共, whose English is blank, and the trim removes the gap it
  // leaves. Number 1 takes the unit from 一条, 4 from 多条.
  expect([lineCount(1), lineCount(4)]).toEqual(['1 line', '4 lines'])
  expect([countOf(1, '种'), countOf(4, '种'), countOf(1, '笔'), countOf(75, '笔'), countOf(2, '人')])
    .toEqual(['1 type', '4 types', '1 entry', '75 entries', '2'])
  await setLanguage('zh_CN')
  expect(lineCount(4)).toBe('共 4 条')
})

test('only an exact match is translated', async () => {
  await setLanguage('en_US')
  expect(t('同一仓库不能添加调拨单！')).not.toMatch(/仓库/)
  // 'constructor' would be found on a plain object through its prototype; a Map does not have it.
  for (const text of ['同一仓库不能添加调拨单!', '提示 ', ' 提示', '提示：', 'constructor', '']) {
    expect(t(text)).toBe(text)
  }
})

test('every text that the client looks up is there in English, so that no screen is half Chinese', () => {
  const sources = import.meta.glob<string>(
    ['/{kw,statistics,warehouse,user-groups}/**/*.{vue,ts}', '!**/*.test.ts'], { query: '?raw', import: 'default', eager: true },
  )
  // Finds single-quoted texts with at least one Chinese character, directly after t(, tell( or
  // ask( or after one of the listed properties. Texts in templates or double quotes escape it.
  const lookedUp = /\b(?:(?:t|tell|ask)\(|(?:caption|placeholder|question|whenMissing|done): )'([^']*\p{Script=Han}[^']*)'/gu
  const texts = Object.values(sources).flatMap((source) => [...source.matchAll(lookedUp)].map(([, text]) => text!))
  // Without this floor, a glob or pattern that matches nothing would let the next check pass on an
  // empty list.
  expect(texts.length).toBeGreaterThan(500)
  expect(texts.filter((text) => !Object.hasOwn(english, text))).toEqual([])
})

test('a text that was looked up already stays as it is', async () => {
  await setLanguage('en_US')
  const texts = Object.keys(english)
  expect(texts.length).toBeGreaterThanOrEqual(1314)
  // tell and ask translate what they are given, so a text may pass through t twice. An English
  // wording must therefore not be a key with another meaning.
  for (const text of texts) expect(t(t(text))).toBe(t(text))
})

test.each(['en', 'en-US', 'zh_TW', ''])('under the language code "%s" every text shows as written', async code => {
  await setLanguage(code)
  expect(activeLanguage()).toBe(code)
  // Even the longer hint for the note field is missing here, because it belongs to the zh_CN
  // dictionary.
  expect(['提示', '填写备注'].map(t)).toEqual(['提示', '填写备注'])
})
