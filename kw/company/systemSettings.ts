import { editglobal } from '@/kw/api/goodsApi'
import { lookAfterwards } from '@/kw/api/requestEnded'
import { tell } from '@/kw/locale/dialogs'
import { refreshCompanySettings, settingRows } from './company'

/** Something about which a company decides by choosing one of a few answers. */
export interface Choosable {
  title: string
  options: readonly { value: string, text: string }[]
  value: () => string
  /** Without it, the answer can only be looked at. */
  save?: (value: string) => Promise<void>
}

export interface SystemSetting extends Choosable {
  caption: string
  /** In words. Nothing for a company that has never decided; an answer that nobody can choose any more shows as it is. */
  text: () => string
}

interface Given {
  /** Where it is stored as long as no company has it. */
  gid: string
  itemID: string
  /** In which groups it is looked for; without it, in all. */
  isIn?: (gid: string) => boolean
  caption: string
  /** Where the sheet has a shorter one. */
  title?: string
  /** The answers from 0 on, or each with its value. */
  options: readonly string[] | Choosable['options']
  /** Known still, but not offered any more. */
  formerly?: Record<string, string>
  /** Taken for granted as long as nobody has decided. */
  usual?: string
  /** Other values that mean the same. */
  read?: (stored: string) => string
  isFixed?: boolean
}

function setting({
  gid, itemID, isIn = () => true, caption, title = caption, options, formerly = {}, usual = '0', read = (stored) => stored, isFixed,
}: Given): SystemSetting {
  const offered = options.map((option, place) => typeof option === 'string' ? { value: String(place), text: option } : option)
  const row = () => settingRows().findLast((candidate) => candidate.itemID === itemID && isIn(candidate.gid))
  const stored = () => String(row()?.itemV ?? '')
  return {
    caption,
    title,
    options: offered,
    value: () => read(stored() || usual),
    text() {
      const value = stored()
      return value ? offered.find((option) => option.value === read(value))?.text ?? formerly[value] ?? value : ''
    },
    save: isFixed ? undefined : async (itemV) => {
      const { data } = await lookAfterwards(editglobal([{ gid: row()?.gid ?? gid, itemID, itemV }]), refreshCompanySettings)
      const refusal = data.status ? undefined : data.errorMsg || data.msg
      if (refusal) await tell(refusal)
    },
  }
}

const only = (gid: string) => ({ gid, isIn: (other: string) => other === gid })
const yesOrNo = ['否', '是']
const digits = ['0', '1', '2', '3', '4', '5', '6', '7', '8']

/** What the system does for a company, as far as it can choose. */
export const systemSettings = {
  repeatedNames: setting({
    ...only('全局设置'), itemID: '货品名称不允许重复', caption: '添加货品时，是否允许重复', usual: '1',
    options: [
      { value: '1', text: '允许重复' },
      { value: '2', text: '货品名称重复时，禁止添加' },
      { value: '3', text: '货品名称+规格型号重复时，禁止添加' },
      { value: '4', text: '货品名称重复时，提示用户但允许添加' },
      { value: '5', text: '货品名称+规格型号重复时，提示用户但允许添加' },
    ],
  }),
  hidesForeignGoods: setting({ ...only('全局参数'), itemID: '无仓库权限不允许查看货品', caption: '无仓库权限不允许查看货品', options: yesOrNo }),
  repeatedGoods: setting({ gid: '全局设置', itemID: '禁止明细货品重复', caption: '添加单据时，是否允许重复选择货品', options: yesOrNo }),
  missingStock: setting({
    gid: '全局设置', itemID: '禁止负库存', caption: '出库时库存不足', title: '库存不足',
    options: ['提示用户,但允许强制出库', '禁止出库', '不提示直接出库'],
  }),
  finance: setting({
    ...only('财务信息'), itemID: '成本算法', caption: '财务功能', usual: '2', read: (stored) => ['0', '1'].includes(stored) ? '0' : '2',
    options: [{ value: '2', text: '仅管理数量' }, { value: '0', text: '管理数量和金额' }],
  }),
  cost: setting({
    gid: '全局设置', itemID: '成本算法', isIn: (gid) => gid !== '财务信息', caption: '成本算法',
    options: ['移动平均算法', '先入先出(多仓库独立核算成本)'], formerly: { 2: '只计算库存数量，不计算成本' },
  }),
  stockInPrice: setting({
    gid: '全局设置', itemID: '成本价入库', caption: '入库单货品价格', options: ['未输入入库价时,按入库参考价自动计算'], isFixed: true,
  }),
  stockOutPrice: setting({
    gid: '全局设置', itemID: '成本价出库', caption: '出库单货品价格',
    options: ['自行填写', '按成本自动计算', '未输入单价时,按成本自动计算', '未输入单价时,按出库参考价自动计算'],
  }),
  pricePlaces: setting({ gid: '财务信息', itemID: '单价小数位数', caption: '单价小数位数', options: digits }),
  amountPlaces: setting({ gid: '财务信息', itemID: '小数位数', caption: '总价小数位数', options: digits }),
  quantityPlaces: setting({ gid: '财务信息', itemID: '数量小数位数', caption: '数量小数位数', options: digits }),
}
