/*
 * Runs each sample through all four parsers and compares the results in the order company,
 * address, contact name, phone number; an empty text means that a parser found nothing.
 */
import { describe, expect, it } from 'vitest'
import { parseAddress, parseCompanyName, parseContactName, parsePhoneNumber } from './textParsers'

describe('text parsers', () => {
  it.each([
    [
      '宁波市海风贸易有限公司，浙江省宁波市海曙区中山路1号。电话如下; 李小明\t13800138000',
      ['宁波市海风贸易有限公司', '浙江省宁波市海曙区中山路1号', '李小明', '13800138000'],
    ],
    ['宁波市 李小明\n138 0013 8000,138-0013-8000,12800138000,138001380001', ['', '宁波市', '宁波市', '']],
    ['欧阳修远山 Ann；公司。宁波市', ['', '', '', '']],
    ['', ['', '', '', '']],
  ])('%j', (text, found) => {
    const parsers = [parseCompanyName, parseAddress, parseContactName, parsePhoneNumber]
    expect(parsers.map((parse) => parse(text))).toEqual(found)
  })
})
