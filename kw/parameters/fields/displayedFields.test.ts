/*
 * Checks how stored settings turn into the fields of a form, and how those turn back into rows for
 * the server. One small set of settings serves all cases, with gaps and odd values put in on
 * purpose. The cases run from captions through toggling to the limit on what lists of goods show.
 */
import { describe, expect, it } from 'vitest'
import type { FormSettings } from '@/kw/api/generalApi'
import { displayRows, fieldsOf, hasRoom, type PageType, toggleShown } from './displayedFields'

/**
 * Holds a visibility of 1 in place of true, a column `gone` that is in no expected result, and
 * captions that are null or empty.
 */
const settings: FormSettings = {
  clumndatas: {
    appck: [{ clumnname: 'dwname', isvisible: 1, isrequired: 1, isedit: true }, { clumnname: 'gone', isvisible: true, isrequired: true }],
    apphp: ['hpbm', 'ggxh', 'res1', 'res2'].map((clumnname) => ({ clumnname, isvisible: true, isrequired: false })),
  },
  customconf: {
    rkckconf: [{ ItemID: '文本型1', ItemV: '车牌号' }, ...[2, 3, 4, 5, 6, 7, 8].map((n) => ({ ItemID: `文本型${n}`, ItemV: n % 2 ? '' : null }))],
    hpconf: [{ ItemID: '货品名称', ItemV: '品名' }, { ItemID: '文本型1', ItemV: '颜色' }, { ItemID: '文本型2', ItemV: '' }],
  },
}
const captions = (pageType: PageType, hasProjects = true) => fieldsOf(pageType, settings, hasProjects).map(({ caption }) => caption).join(' ')

describe('the fields of a form', () => {
  // An empty caption drops a field of ck, but goods fall back to the usual name, so 文本型2 stays for
  // hp. For db and xs no captions are stored here, so all usual names remain.
  it.each<[PageType, string]>([
    ['ck', '单据日期 单据编号 仓库 类型 部门 客户 收货人 联系电话 经办人 归属项目 备注 车牌号'],
    ['db', '单据日期 单据编号 调拨类型 调出仓库 调入仓库 经办人 备注 文本型1 文本型2 文本型3 文本型4 文本型5 文本型6 文本型7 文本型8'],
    ['xs', '单据日期 订单号 仓库 申请部门 申请人 要求到货时间 客户 已收款 联系人 联系电话 归属项目 备注 '
      + '文本型1 文本型2 文本型3 文本型4 文本型5 文本型6 文本型7 文本型8 数字型1 数字型2 日期型1 日期型2'],
    ['hp', '品名 货品编码 规格型号 货品类型 条形码 生产厂商 颜色 文本型2 文本型3 文本型4 文本型5 文本型6 日期型1 日期型2'],
  ])('%s are those that the company uses, as it calls them', (pageType, expected) => {
    expect(captions(pageType)).toBe(expected)
  })

  it('leave out what the kind of document or the company does not know', () => {
    expect(captions('ly')).not.toMatch(/付款|收款|联系人/)
    expect(captions('ck', false)).not.toContain('归属项目')
    expect(captions('cgxq')).not.toContain('归属项目')
  })

  it('go back as they came, but for what was tapped', () => {
    const fields = fieldsOf('ck', settings, true)
    const partner = fields.find(({ column }) => column === 'dwname')!
    const [row] = displayRows('ck', [partner])
    // The stored 1 comes back as true, and `isedit` is unchanged.
    expect(row).toEqual({ tablename: 'appck', clumnname: 'dwname', caption: '客户', isvisible: true, isrequired: true, isedit: true })

    // Hiding clears `isRequired` and showing again does not restore it, so the second tap leaves
    // dwname visible but no longer required.
    toggleShown(partner, 'ck')
    toggleShown(partner, 'ck')
    // `projectid` is visible without a stored row, the fixed fields are not sent, and only res1 of
    // the company's own fields has a caption.
    expect(displayRows('ck', fields).map(({ clumnname, isvisible, isrequired }) => [clumnname, isvisible, isrequired])).toEqual([
      ['depname', false, false], ['dwname', true, false], ['lyr', false, false], ['tel', false, false], ['jbr', false, false],
      ['projectid', true, false], ['bz', false, false], ['res1', false, false],
    ])
  })

  it('count against the room that lists of goods have, the name left aside', () => {
    const fields = fieldsOf('hp', settings, true)
    // Four are shown, hpbm, ggxh, res1 and res2, and the limit is 3; the fixed name is not
    // counted.
    expect(hasRoom(fields)).toBe(false)
    toggleShown(fields.find(({ column }) => column === 'res2')!, 'hp')
    // With res2 hidden three are left, which just fits, while one more would make four.
    expect([hasRoom(fields), hasRoom(fields, 1)]).toEqual([true, false])
  })
})
