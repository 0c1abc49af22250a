/*
 * Compares complete addresses, so parameter order and encoding count as much as the values. Each
 * case may override parts of one visitor, and an unknown id is expected to give an empty title and
 * address.
 */
import { expect, it } from 'vitest'
import { outsidePage, type Visitor } from './outsidePages'

const places = { baseUrl: 'https://service.example', boardUrl: 'https://boards.example', privacyUrl: 'https://example.com/privacy' }
const visitor: Visitor = {
  access: 'abc', aiUrl: 'https://ai.example/?c=1', language: 'zh_CN', isQuantityOnly: false, ckinfo: '{"ckname":"A&B 仓#1 +5%"}',
}
/**
 * Key order and the slash after the base URL must match what `JSON.stringify` produces in
 * `outsidePage`. In `ckinfo`, `+5%` has to arrive as `%2B5%25`.
 */
const record = '{"token":"abc","WebUrl":"https://service.example/","IsManageMsl":false}'

it.each<[id: string, title: string, address: string, visitor?: Partial<Visitor>]>([
  ['yszc', '隐私政策', 'https://example.com/privacy', { access: '' }],
  ['ai', 'AI智能客服助手', 'https://ai.example/?c=1&T=abc'],
  ['ai', 'AI智能客服助手', '', { aiUrl: '' }],
  ['rkfx', '入库分析', `https://boards.example/h5/kb/index.html#/pages/entry/entry?userinfo=${record}&language=zh_CN`],
  [
    'ckgk', '仓库概况',
    `https://boards.example/h5/kb/index.html#/pages/store/store?userinfo=${record.replace('false', 'true')}`
    + '&CKInfo={"ckname":"A%26B 仓%231 %2B5%25"}&language=zh_CN',
    { isQuantityOnly: true },
  ],
  ['ndbg', '年度报告', ''],
  ['signFor', '', ''],
])('%s shows "%s"', (id, title, address, differences) => {
  expect(outsidePage(id, { ...visitor, ...differences }, places)).toEqual({ title, address })
})
