/*
 * Runs `objectionTo` over a table in which each case departs a little from an item named A that
 * passes, and compares only the text of the first objection. A case without `says` expects no
 * objection. Pictures stay empty throughout, so requiring `imageurl` is enough to fail.
 */
import { expect, test } from 'vitest'
import { FieldDisplay } from '@/kw/forms/formFields'
import { captionsFrom } from './captions'
import { type GoodsRules, objectionTo } from './goodsCheck'
import { type GoodsEntry, newEntry } from './goodsEntry'

/**
 * The company's word 品名 has to turn up in the message about a blank name.
 */
const captions = captionsFrom([{ gid: '自定义字段', itemID: '货品名称', itemV: '品名' }])

interface Case {
  entry?: Partial<GoodsEntry>
  required?: string[]
  rules?: Partial<GoodsRules>
  says?: string
}

// Limits of 10 and 9 pass only as numbers, since the text "10" sorts before "9". Of `BZ`, `hptm`
// and `yxq` the barcode is named, because the order of `wanted` decides and not that of
// `required`.
test.each<[string, Case]>([
  ['no name, whatever else is missing', { entry: { hpmc: ' ' }, required: ['ggxh'], says: '请输入品名' }],
  ['equal limits', { entry: { hpsx: '10', hpxx: '10' }, says: '货品上限要大于货品下限' }],
  ['limits compared as numbers', { entry: { hpsx: '10', hpxx: '9' } }],
  ['a second unit alone', { entry: { jldw2: '箱' }, required: ['ggxh'], says: '请输入计量单位' }],
  ['a second unit without a ratio', { entry: { jldw: '瓶', jldw2: '箱', bigNum: '0' }, says: '请输入换算比例' }],
  ['a ratio whose unit was taken away', { entry: { bigNum: '12' } }],
  ['the first of several required fields', { required: ['BZ', 'hptm', 'yxq'], says: '请输入货品条码' }],
  ['a required price of 0', { entry: { rkckj: '0' }, required: ['rkckj'] }],
  ['a user of some warehouses only', { rules: { needsWarehouse: true }, says: '请选择初始仓库' }],
  ['the same user who changes an item', { rules: { needsWarehouse: true, mode: 'edit' } }],
  ['a required first stock', { required: ['currkc'], says: '请输入初始库存' }],
  ['a required first stock that nobody may enter', { required: ['currkc'], rules: { hasFirstStock: false } }],
  ['an amount without a quantity', { entry: { kcje: '100', currkc: '0' }, says: '请填写初始库存' }],
  ['the same once nobody may enter it', { entry: { kcje: '100' }, rules: { hasFirstStock: false } }],
  ['a required field of the company', {
    rules: { custom: [{ key: 'res3', caption: '文本型3', options: [], isVisible: false, isRequired: true }] }, says: '请填写文本型3',
  }],
  ['no picture', { required: ['imageurl'], says: '请选择图片' }],
])('%s', (_, { entry, required = [], rules, says }) => {
  // Each required field is also invisible, so the cases prove that hidden fields are still
  // demanded.
  const display = new FieldDisplay(required.map((clumnname) => ({ clumnname, isvisible: false, isrequired: true })))
  // `rules` comes last so that a case can override these defaults.
  const objection = objectionTo({ entry: { ...newEntry({ hpmc: 'A' }), ...entry }, pictures: [], removed: [] }, {
    mode: 'add', captions, display, custom: [], needsWarehouse: false, hasFirstStock: true, ...rules,
  })
  expect(objection?.text).toBe(says)
})
