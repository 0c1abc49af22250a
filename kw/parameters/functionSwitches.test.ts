/*
 * Checks how flat server rows become grouped switches, and how the nested settings of one function
 * become lines of different kinds. Both tables reduce the results to short tuples, so that a case
 * shows only what the screen depends on.
 */
import { describe, expect, it } from 'vitest'
import type { FunctionSwitchRow } from '@/kw/api/goodsApi'
import { settingLines, switchGroups } from './functionSwitches'

/**
 * `rest` is spread last and so wins over the defaults. With `value: true` and empty `childs`, a
 * row offers more only when a case gives it settings.
 */
const row = (groupName: string, code: string, rest: Partial<FunctionSwitchRow> = {}): FunctionSwitchRow =>
  ({ groupName, code, key: code, controlName: code, description: '说明', value: true, childs: [], ...rest })

const setting = (controlName: string): FunctionSwitchRow => ({ key: controlName, code: '', controlName, value: false })
const settings = [[setting('甲')]]

describe('the switches of a group', () => {
  // Group names are dropped here, so the order of the tuples alone shows the order of the groups.
  const shown = (...rows: FunctionSwitchRow[]) =>
    switchGroups(rows).flatMap(({ switches }) => switches.map(({ row: { code }, note, notice, hasMore }) => [code, note, notice, hasMore]))

  it('say, explain and offer what their kind has', () => {
    // The rows go in out of order to show that the groups have a fixed one. 0099 has settings but
    // no known way to show them, 销售 is switched off, and 其他 is no known group. The row without a
    // `controlName` is not shown itself: the first list in its `childs` takes its place.
    expect(shown(
      row('高级功能', '0002', { childs: settings }),
      row('高级功能', '0099', { childs: settings }),
      row('高级功能', '', { controlName: '', childs: [[row('', '0001'), row('', '0003')]] }),
      row('出入库管理', '库存', { childs: settings }),
      row('订单管理', '采购', { childs: settings }),
      row('订单管理', '销售', { childs: settings, value: false }),
      row('订单管理', '全局设置_缺货分析'),
      row('审核相关', '全局参数_单据审核'),
      row('其他', '不显示'),
    )).toEqual([
      ['全局参数_单据审核', '说明', 'crkCheck', false],
      ['采购', '', 'order', true],
      ['销售', '', 'order', false],
      ['全局设置_缺货分析', '', '', false],
      ['库存', '', '', true],
      ['0002', '', '', true],
      ['0099', '', '', false],
      ['0001', '说明', '', false],
      ['0003', '', '', false],
    ])
  })

  it('are none where nothing has arrived', () => {
    expect(shown()).toEqual([])
  })
})

// For orders, the first list gives answers, and the first entry of the second list gets a fixed
// label, which is why 乙 appears nowhere in the expected lines.
it.each<[group: string, code: string, childs: FunctionSwitchRow[][], lines: unknown[]]>([
  ['订单管理', '', [[setting('甲')], [setting('乙'), setting('丙')]], [
    ['answer', '甲', ['允许', '不允许']], ['switch', '下单限制', undefined], ['choice', '丙', undefined],
  ]],
  ['订单管理', '', [], []],
  ['出入库管理', '', settings, [['choice', '甲', undefined]]],
  ['高级功能', '0007', settings, [['answer', '甲', ['关联（仅选中有库存项目）', '不关联']]]],
])('%s %s has its own lines of settings', (group, code, childs, lines) => {
  expect(settingLines(row(group, code, { childs })).map((line) => [
    line.kind, line.label, line.kind === 'answer' ? line.answers : undefined,
  ])).toEqual(lines)
})
