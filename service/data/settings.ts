/*
 * Produces the rows a company is configured with: settings, captions of custom fields, choice
 * lists, and which columns a form shows. The tables are written as nested objects or short tuples,
 * and the seed functions flatten them into rows. Custom fields and form columns both take their
 * captions from the same table, linked through `groupOfForm`, so a caller that passes its own
 * captions to one function should pass them to the other. Several tables are built while the
 * module loads, so the helper constants they call must stay above them.
 */
import type { CustomField, FieldDisplay, Setting } from '@/service/world'

export interface SettingChoices {
  audit: boolean
  batches: boolean
  serialNos: boolean
  tax: boolean
}

/**
 * `audit` switches six rows together and also picks the way of printing. `batches` sets 批次 as well
 * as the ban on repeated goods in a document.
 */
export function seedSettings({ audit, batches, serialNos, tax }: SettingChoices): Setting[] {
  // Values are stored as text, so a switch has to become '1' or '0'; the string 'false' would
  // count as true in a plain check.
  const on = (value: boolean) => (value ? '1' : '0')
  const groups: Record<string, Record<string, string>> = {
    财务信息: { 成本算法: '0', 数量小数位数: '2', 单价小数位数: '2', 小数位数: '2' },
    全局设置: {
      批次: on(batches),
      税率: on(tax),
      成本算法: '0',
      成本价入库: '0',
      成本价出库: '0',
      货品名称不允许重复: '4',
      禁止明细货品重复: on(batches),
      禁止负库存: '0',
      采购订单关: '0',
      销售订单关: '0',
      领用订单关: '0',
      报废管理: '1',
      报损管理: '1',
      收发货功能: '1',
      采购需求允许填写金额: '1',
      采购需求允许手动录入新货品: '1',
      发货签收: '1',
      入库单据确认: on(audit),
      出库单据确认: on(audit),
    },
    全局参数: {
      单据审核: on(audit),
      入库单据审核: on(audit),
      出库单据审核: on(audit),
      调拨单审核: on(audit),
      调拨单直接出入库: '0',
      暂估入库: '0',
      钉钉审核: '0',
      出入库图片: '0',
      无仓库权限不允许查看货品: '0',
    },
    参数设置: { 启用可用库存: '1' },
    采购订单设置: { 下单限制: '0', 超额执行: '1' },
    销售订单设置: { 下单限制: '1', 超额执行: '1' },
    领用订单设置: { 下单限制: '1', 超额执行: '1' },
    批次号规则: { 有效期预警: '80' },
    条码识别: { 匹配方式: '1', 货品开始: '', 货品截止: '', 数量开始: '', 数量截止: '' },
  }
  // `ord` restarts at 1 in each group and follows the order of writing, so moving an entry changes
  // its number. An `itemID` is not unique by itself: 成本算法 occurs in two groups, and a lookup needs
  // the `gid` too.
  const rows = Object.entries(groups).flatMap(([gid, items]) =>
    Object.entries(items).map(([itemID, itemV], index) => ({ gid, itemID, itemV, ord: index + 1 })))
  // These groups keep their value in the name. `ord` says where serial numbers are in use: 1 stock-in, 2 stock-out, 3 both.
  rows.push({ gid: '是否启用序列号', itemID: on(serialNos), itemV: '', ord: 3 })
  // Both ways of printing can be tried: by templates, and in the company that audits, by a print service.
  rows.push({ gid: '打印方式', itemID: audit ? '蓝牙打印' : '云打印', itemV: '', ord: 1 })
  return rows
}

/**
 * `textFields(3)` gives 文本型1, 文本型2 and 文本型3. These names are the keys by which captions are found,
 * so they must match the ones in `captions` and in `customColumns`.
 */
const textFields = (count: number) => Array.from({ length: count }, (_, index) => `文本型${index + 1}`)
const numberFields = ['数字型1', '数字型2']
const dateFields = ['日期型1', '日期型2']

const fieldGroups: Record<string, string[]> = {
  自定义字段: ['货品名称', '规格型号', '货品编码', '货品类型', ...textFields(6), ...dateFields],
  单据自定义字段: textFields(9),
  明细自定义字段: [...textFields(8), ...numberFields],
  调拨单据自定义字段: textFields(8),
  调拨明细自定义字段: [...textFields(6), ...numberFields],
  采购订单自定义字段: [...textFields(8), ...numberFields, ...dateFields],
  采购订单明细自定义字段: [...textFields(8), ...numberFields],
  销售订单自定义字段: [...textFields(8), ...numberFields, ...dateFields],
  销售订单明细自定义字段: [...textFields(8), ...numberFields],
  领用申请自定义字段: [...textFields(8), ...numberFields, ...dateFields],
  领用申请明细自定义字段: [...textFields(8), ...numberFields],
  采购需求自定义字段: [...textFields(8), ...numberFields, ...dateFields],
}

/**
 * Group, then field, then the caption given to it.
 */
type Captions = Record<string, Record<string, string>>

/**
 * A field left out here has no caption of its own: `seedCustomFields` stores an empty one, and
 * `seedFieldDisplay` shows the field's built-in name.
 */
const captions: Captions = {
  自定义字段: { 文本型1: '颜色', 文本型2: '产地', 文本型3: '保管 & 备注', 日期型1: '保修截止' },
  单据自定义字段: { 文本型1: '运输方式', 文本型2: '车牌号' },
  明细自定义字段: { 文本型1: '包装', 数字型1: '件数' },
  调拨单据自定义字段: { 文本型1: '运输方式' },
  调拨明细自定义字段: { 文本型1: '包装' },
  采购订单自定义字段: { 文本型1: '付款方式', 数字型1: '运费', 日期型1: '合同日期' },
  采购订单明细自定义字段: { 文本型1: '质量等级' },
  销售订单自定义字段: { 文本型1: '付款方式', 日期型1: '合同日期' },
  销售订单明细自定义字段: { 文本型1: '印字' },
  领用申请自定义字段: { 文本型1: '用途' },
  领用申请明细自定义字段: {},
  采购需求自定义字段: { 文本型1: '用途' },
}

/**
 * `fieldGroups` decides which rows exist, so captions for an unknown group or field are ignored.
 * In 单据自定义字段, 文本型2 becomes 车牌号 with `ord` 2, and 文本型3 gets an empty caption with `ord` 3.
 */
export function seedCustomFields(given = captions): CustomField[] {
  return Object.entries(fieldGroups).flatMap(([gid, fields]) =>
    fields.map((itemID, index) => ({ gid, itemID, itemV: given[gid]?.[itemID] ?? '', ord: index + 1 })))
}

/** Those of fields that every company has. */
export const systemOptions: Readonly<Record<string, string[]>> = {
  采购类型: ['日常采购', '紧急采购', '项目采购'],
  报废原因: ['损坏', '过期', '丢失', '淘汰'],
  计量单位: ['个', '件', '瓶', '箱', '包', '台', '米', '千克', '卷', '盒'],
}

/**
 * The shared lists are cloned, so that a change to one company's options does not reach
 * `systemOptions` or another company. The other keys equal captions from the default table, so
 * renaming a caption there means renaming its key here.
 */
export function seedOptions(): Record<string, string[]> {
  return {
    ...structuredClone(systemOptions),
    颜色: ['黑色', '白色', '红色', '蓝色'],
    '保管 & 备注': ['常温', '冷藏', '防潮'],
    运输方式: ['自提', '快递', '物流专线', '送货上门'],
    包装: ['原箱', '散装', '托盘'],
    付款方式: ['现结', '月结 30 天', '货到付款'],
    用途: ['办公', '生产', '维修'],
  }
}

/**
 * Flags left out count as false, which `seedFieldDisplay` fills in.
 */
type Column = [caption: string, clumnname: string, isvisible?: boolean, isrequired?: boolean]

/**
 * Of the text fields just the first starts out visible: `customColumns(3)` shows `res1` and hides
 * `res2` and `res3`.
 */
const customColumns = (count: number): Column[] =>
  Array.from({ length: count }, (_, index): Column => [`文本型${index + 1}`, `res${index + 1}`, index === 0])

const numberAndDateColumns: Column[] = [
  ['数字型1', 'resf1', true], ['数字型2', 'resf2'], ['日期型1', 'resd1', true], ['日期型2', 'resd2'],
]

const stockDocumentColumns = (partner: string, person: string): Column[] => [
  ['部门', 'depname', true], [partner, 'dwname', true], [person, 'lyr', true], ['联系电话', 'tel', true],
  ['经办人', 'jbr', true], ['归属项目', 'projectid', true], ['备注', 'bz', true], ...customColumns(8),
]

/**
 * The spelling of column names differs between forms, `depName` here and `depname` in stock
 * documents, so names cannot be copied from one to the other. The form `apply` reuses this list
 * and filters out two columns by name.
 */
const orderColumns = (partner: string): Column[] => [
  ['仓库', 'ckid', true], ['申请部门', 'depName', true], ['申请人', 'sqr', true], ['要求到货时间', 'ReqDate', true],
  [partner, 'dwName', true], ['已付款', 'yfje', true], ['联系人', 'lxr', true], ['联系电话', 'tel', true],
  ['归属项目', 'projectid', true], ['备注', 'bz', true], ...customColumns(8), ...numberAndDateColumns,
]

const forms: Record<string, Column[]> = {
  apphp: [
    ['货品名称', 'hpmc', true, true], ['规格型号', 'ggxh', true], ['货品编码', 'hpbm'], ['条形码', 'hptm'],
    ['货品类型', 'lbs'], ['初始仓库', 'ckname'], ['初始库存', 'currkc'], ['初始库存金额', 'kcje'],
    ['图片', 'imageurl'], ['生产厂商', 'sccs'], ['入库参考价', 'rkckj'], ['出库参考价', 'ckckj'],
    ['计量单位', 'jldw', false, true], ['换算单位', 'jldw2'], ['总库存上限', 'hpsx'], ['总库存下限', 'hpxx'],
    ['有效期', 'yxq'], ['备注', 'BZ'], ...customColumns(6), ['日期型1', 'resd1'], ['日期型2', 'resd2'],
  ],
  apprk: stockDocumentColumns('供应商', '交货人'),
  appck: stockDocumentColumns('客户', '收货人'),
  apptransm: [['经办人', 'jbr', true], ['备注', 'bz', true], ...customColumns(8)],
  appcg: orderColumns('供应商'),
  appsale: orderColumns('客户'),
  apply: orderColumns('客户').filter(([, name]) => name !== 'yfje' && name !== 'lxr'),
  apppurrequire: [
    ['仓库', 'ckId', true], ['申请部门', 'depId', true], ['采购类型', 'purtype', true],
    ['要求到货时间', 'reqDate', true], ['备注', 'note', true], ...customColumns(8), ...numberAndDateColumns,
  ],
}

/** Where the captions of a form's custom fields are kept. */
export const groupOfForm: Readonly<Record<string, string>> = {
  apphp: '自定义字段', apprk: '单据自定义字段', appck: '单据自定义字段', apptransm: '调拨单据自定义字段',
  appcg: '采购订单自定义字段', appsale: '销售订单自定义字段', apply: '领用申请自定义字段',
  apppurrequire: '采购需求自定义字段',
}

/**
 * For `apprk`, 文本型1 is looked up in 单据自定义字段 and shown as 运输方式, while 备注 has no entry and keeps its
 * name. `||` lets an empty caption fall back too, so a field cannot lose its heading. The lookup
 * covers built-in columns as well: a given caption for 货品名称 would rename that column of `apphp`.
 */
export function seedFieldDisplay(given = captions): FieldDisplay[] {
  return Object.entries(forms).flatMap(([tablename, columns]) =>
    columns.map(([caption, clumnname, isvisible = false, isrequired = false]) => ({
      tablename, clumnname, caption: given[groupOfForm[tablename]!]?.[caption] || caption,
      isvisible, isrequired, isedit: false,
    })))
}
