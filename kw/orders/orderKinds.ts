export type OrderKind = 'cg' | 'xs'

/** In what one kind of order differs from the other, beside what `documents/kinds.ts` knows of every document. */
export const orderKinds = {
  cg: {
    /** As the server names it. */
    dirc: 0,
    /** Asks the server for the user's own orders only. */
    ownOnly: 1,
    listTitle: '采购单列表',
    partner: { kind: 'supplier', caption: '供应商', longCaption: '供应商' },
    dueCaption: '要求到货时间',
    /** How much of a line, and of the whole order, has been carried out. */
    doneCaption: '已入库数',
    doneTotalCaption: '已入数量',
    payments: ['未付款', '部分付款', '全部付款'],
  },
  xs: {
    dirc: 1,
    ownOnly: 3,
    listTitle: '销售单列表',
    partner: { kind: 'customer', caption: '客户', longCaption: '客户名称' },
    dueCaption: '要求发货时间',
    doneCaption: '已出库数',
    doneTotalCaption: '已出数量',
    payments: ['未收款', '部分收款', '全部收款'],
  },
} as const

/** The kinds by their direction; requisitions (2) have screens of their own. */
export const kindOfDirection = ['cg', 'xs', 'ly'] as const
