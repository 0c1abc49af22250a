import { customconfshow } from '@/kw/api/generalApi'

/** Groups of captions that a company sets up, by the ids that addresses have for them: its own fields, and how it calls goods. */
export const fieldGroups = {
  hpxx: '自定义字段',
  crk: '单据自定义字段',
  crkInfo: '明细自定义字段',
  db: '调拨单据自定义字段',
  dbInfo: '调拨明细自定义字段',
  cg: '采购订单自定义字段',
  cgmx: '采购订单明细自定义字段',
  sale: '销售订单自定义字段',
  salemx: '销售订单明细自定义字段',
  ly: '领用申请自定义字段',
  lymx: '领用申请明细自定义字段',
  cgxq: '采购需求自定义字段',
} as const

export type FieldGroup = keyof typeof fieldGroups

export interface FormPage {
  /** The form, as the server names it where it keeps what is shown and required. */
  displayKey: string
  /** Where the server has the captions of its own fields beside that. */
  captionList: string
  /** The company's own fields, of the record and of its lines. */
  header: FieldGroup
  lines?: FieldGroup
  /** What the company can show and require, by column, with its usual caption. */
  columns: Record<string, string>
  /** Columns that the form respects, though only other clients of the service set them up. */
  setUpElsewhere?: readonly string[]
  /** The columns of its own fields, with the captions that they have until it gives them some. */
  ownColumns: Record<string, string>
}

const sixTexts = { res1: '文本型1', res2: '文本型2', res3: '文本型3', res4: '文本型4', res5: '文本型5', res6: '文本型6' }
const texts = { ...sixTexts, res7: '文本型7', res8: '文本型8' }
const dates = { resd1: '日期型1', resd2: '日期型2' }
const textsNumbersAndDates = { ...texts, resf1: '数字型1', resf2: '数字型2', ...dates }

const stockColumns = {
  depname: '部门', dwname: '供应商', lyr: '交货人', tel: '联系电话', jbr: '经办人', projectid: '归属项目', bz: '备注',
}
const requestColumns = { ckid: '仓库', depName: '申请部门', sqr: '申请人', ReqDate: '要求到货时间' }
const furtherColumns = { tel: '联系电话', projectid: '归属项目', bz: '备注' }

/** What a company sets up about each form: which fields it shows and requires, and how it calls them. */
export const formPages = {
  rk: {
    displayKey: 'apprk', captionList: 'rkckconf', header: 'crk', lines: 'crkInfo', columns: stockColumns, ownColumns: texts,
  },
  ck: {
    displayKey: 'appck', captionList: 'rkckconf', header: 'crk', lines: 'crkInfo',
    columns: { ...stockColumns, dwname: '客户', lyr: '收货人' }, ownColumns: texts,
  },
  db: {
    displayKey: 'apptransm', captionList: 'transmconf', header: 'db', lines: 'dbInfo', columns: { jbr: '经办人', bz: '备注' }, ownColumns: texts,
  },
  cg: {
    displayKey: 'appcg', captionList: 'cgconf', header: 'cg', lines: 'cgmx',
    columns: { ...requestColumns, dwName: '供应商', yfje: '已付款', lxr: '联系人', ...furtherColumns }, ownColumns: textsNumbersAndDates,
  },
  xs: {
    displayKey: 'appsale', captionList: 'saleconf', header: 'sale', lines: 'salemx',
    columns: { ...requestColumns, dwName: '客户', yfje: '已收款', lxr: '联系人', ...furtherColumns }, ownColumns: textsNumbersAndDates,
  },
  ly: {
    displayKey: 'apply', captionList: 'lyconf', header: 'ly', lines: 'lymx',
    columns: { ...requestColumns, dwName: '客户', ...furtherColumns }, ownColumns: textsNumbersAndDates,
  },
  cgxq: {
    displayKey: 'apppurrequire', captionList: 'purrequireconf', header: 'cgxq',
    columns: { ckId: '仓库', depId: '申请部门', purtype: '采购类型', reqDate: '要求到货时间', note: '备注', projectid: '归属项目' },
    setUpElsewhere: ['projectid'], ownColumns: textsNumbersAndDates,
  },
  hp: {
    displayKey: 'apphp', captionList: 'hpconf', header: 'hpxx',
    columns: {
      ggxh: '规格型号', hpbm: '货品编码', hptm: '条形码', lbs: '货品类型', ckname: '初始仓库', currkc: '初始库存',
      kcje: '初始库存金额', imageurl: '图片', sccs: '生产厂商', rkckj: '入库参考价', ckckj: '出库参考价', jldw: '计量单位', jldw2: '换算单位',
      hpsx: '总库存上限', hpxx: '总库存下限', yxq: '有效期', BZ: '备注',
    },
    ownColumns: { ...sixTexts, ...dates },
  },
} as const satisfies Record<string, FormPage>

export type PageName = keyof typeof formPages

export type ColumnOf<Page extends PageName> = Page extends PageName ? string & keyof typeof formPages[Page]['columns'] : never

/** Which fields of a form the company shows and requires. */
export function readDisplay(page: PageName) {
  return customconfshow([formPages[page].displayKey])
}
