export type OrderKind = 'cg' | 'xs' | 'ly'

const customer = { kind: 'customer', caption: '客户', longCaption: '客户名称' } as const

/** In what one kind of order differs from the others, beside what `documents/kinds.ts` knows of every document. */
export const orderKinds = {
  cg: {
    /** As the server names it. */
    dirc: 0,
    partner: { kind: 'supplier', caption: '供应商', longCaption: '供应商' },
    dueCaption: '要求到货时间',
    /** What has been ordered: on the card of a line, on its sheet, and in all. */
    ordered: { line: '订单数量', sheet: '数量', total: '总数量' },
    /** How much of it has been carried out. */
    done: { line: '已入库数', total: '已入数量' },
  },
  xs: {
    dirc: 1,
    partner: customer,
    dueCaption: '要求发货时间',
    ordered: { line: '订单数量', sheet: '数量', total: '总数量' },
    done: { line: '已出库数', total: '已出数量' },
  },
  ly: {
    dirc: 2,
    partner: customer,
    dueCaption: '要求到货时间',
    ordered: { line: '申请数', sheet: '申请数量', total: '申请总数' },
    done: { line: '已领数', total: '已领数' },
  },
} as const

/** The kinds by their direction. */
export const kindOfDirection = ['cg', 'xs', 'ly'] as const
