/*
 * Checks which entry of a registration is asked for first, and which phone numbers pass.
 */
import { describe, expect, it } from 'vitest'
import { plainPhoneNumber } from '@/platform/textParsers'
import { missingEntry, phoneFault } from './registration'

describe('missingEntry', () => {
  const form = { company: '甲公司', contactPerson: '张三', phone: '13800000000', checkNum: '123456' }

  // Rows that blank several entries prove the order: only the first gap is named. A key excuses
  // both phone and code, and a name of mere spaces counts as filled in.
  it.each([
    ['everything', { company: '', contactPerson: '', phone: '', checkNum: '' }, '', '请输入公司名称'],
    ['the contact person', { contactPerson: '' }, '', '请输入联系人'],
    ['the phone number', { phone: '', checkNum: '' }, '', '请输入手机号'],
    ['the code', { checkNum: '' }, '', '请输入验证码'],
    ['a phone number that a key stands for', { phone: '', checkNum: '' }, 'key', undefined],
    ['nothing', {}, '', undefined],
    ['nothing but a sensible name', { company: '  ' }, '', undefined],
  ])('without %s', (_, missing, key, text) => {
    expect(missingEntry({ ...form, ...missing }, key)).toBe(text)
  })
})

it.each([
  ['', '请输入手机号码'],
  ['12812345678', '手机号码格式错误'],
  ['1381234567', '手机号码格式错误'],
  ['138123456789', '手机号码格式错误'],
  ['19812345678', undefined],
  [' 198 1234-5678 ', undefined],
  ['+86 198 1234 5678', undefined],
])('phone number "%s"', (phone, fault) => {
  // The separators and "+86" must go beforehand, as the pattern in `phoneFault` accepts nothing
  // but eleven digits.
  expect(phoneFault(plainPhoneNumber(phone))).toBe(fault)
})
