import type { FunctionSwitchRow } from '@/kw/api/goodsApi'
import type { Parts } from '@/kw/saving/mergeParts'

/** The `value` of the first setting of batches. */
export interface BatchRule {
  /** Places of the first and last character of the date in a batch number. */
  timeStartIndex: string | number
  timeEndIndex: string | number
  /** One "0" for each digit of the number that counts a day's batches. */
  serialNumberFormat: string
}

export type GroupName = '审核相关' | '订单管理' | '出入库管理' | '高级功能'

/** A switch as it stands on the screen. */
interface ShownSwitch {
  row: FunctionSwitchRow
  note: string
  /** What the question mark explains. */
  notice: '' | 'crkCheck' | 'order'
  hasMore: boolean
}

interface SwitchGroup {
  name: GroupName
  switches: ShownSwitch[]
}

export const TAX = '0001'
export const BATCHES = '0011'

/** Advanced functions whose settings have a yes and a no, in these words. */
const answersByCode: Record<string, [yes: string, no: string]> = {
  '0002': ['是', '否'],
  '0005': ['允许', '不允许'],
  '0007': ['关联（仅选中有库存项目）', '不关联'],
}

/** `changes` are on their way to the server, and stand there as if it had them. */
export function switchGroups(rows: FunctionSwitchRow[], changes: FunctionSwitchRow[] = []): SwitchGroup[] {
  const inGroup = (name: GroupName) => rows.filter(({ groupName }) => groupName === name)
  const shown = (stored: FunctionSwitchRow, given: Partial<ShownSwitch> = {}): ShownSwitch => {
    const row = changes.findLast((change) => isSame(change, stored)) ?? stored
    // What a function can be set to comes when it is in use.
    return { row, note: '', notice: '', hasMore: Boolean(row.value && stored.value && row.childs?.length), ...given }
  }
  const advanced = inGroup('高级功能')
  const contained = advanced.find(({ controlName }) => !controlName)?.childs?.[0] ?? []
  return [
    {
      name: '审核相关',
      switches: inGroup('审核相关').map((row) => shown(row, {
        note: row.description ?? '', notice: row.code === '全局参数_单据审核' ? 'crkCheck' : '', hasMore: false,
      })),
    },
    {
      name: '订单管理',
      switches: inGroup('订单管理').map((row) => shown(row, { notice: row.code === '全局设置_缺货分析' ? '' : 'order' })),
    },
    { name: '出入库管理', switches: inGroup('出入库管理').map((row) => shown(row)) },
    {
      name: '高级功能',
      switches: [
        ...advanced.filter(({ controlName }) => controlName).map((row) => {
          const hasSettings = row.code in answersByCode || row.code === BATCHES
          return shown(row, hasSettings ? {} : { hasMore: false })
        }),
        ...contained.map((row) => shown(row, { note: row.code === TAX ? row.description ?? '' : '', hasMore: false })),
      ],
    },
  ]
}

export function isSame(one: FunctionSwitchRow, other: FunctionSwitchRow): boolean {
  return one.key === other.key && one.code === other.code
}

/** One line of a function's further settings. */
type SettingLine = { label: string, setting: FunctionSwitchRow }
  & ({ kind: 'answer', answers: [yes: string, no: string] } | { kind: 'switch' } | { kind: 'choice' })

/** The further settings of every function but the batches, whose lines differ from all others. */
export function settingLines({ groupName, code, childs }: FunctionSwitchRow): SettingLine[] {
  const [first = [], second = []] = childs ?? []
  const label = (setting: FunctionSwitchRow) => setting.controlName ?? ''
  const choice = (setting: FunctionSwitchRow): SettingLine => ({ kind: 'choice', label: label(setting), setting })
  const answer = (answers: [string, string]) => (setting: FunctionSwitchRow): SettingLine =>
    ({ kind: 'answer', label: label(setting), setting, answers })

  if (groupName === '出入库管理') return first.map(choice)
  if (groupName === '高级功能') return first.map(answer(answersByCode[code] ?? answersByCode['0002']!))
  const [limit, ...choices] = second
  return [
    ...first.map(answer(['允许', '不允许'])),
    ...limit ? [{ kind: 'switch', label: '下单限制', setting: limit } as const] : [],
    ...choices.map(choice),
  ]
}

export function choiceName({ comBoxDatas, value }: FunctionSwitchRow): string {
  return comBoxDatas?.find((choice) => choice.value === value)?.name ?? ''
}

/** What a function and its settings are set to, each by its place. */
export function valuesIn(row: FunctionSwitchRow): Parts {
  return Object.fromEntries(withSettings(row).map(({ value }, place) => [place, value]))
}

export function takeValues(row: FunctionSwitchRow, values: Parts): void {
  withSettings(row).forEach((setting, place) => { setting.value = values[place] })
}

export function withSettings(row: FunctionSwitchRow): FunctionSwitchRow[] {
  return [row, ...(row.childs ?? []).flat().flatMap(withSettings)]
}
