/** What differs between purchases, sales and requisitions, by their direction. */
export const orderKinds = {
  0: {
    prefix: 'CG-', goodsCode: 5, pictureOwner: 4, settings: '采购订单设置',
    rights: { add: 70, audit: 75, remove: 77, execute: 78, revoke: 166 },
  },
  1: {
    prefix: 'XS-', goodsCode: 6, pictureOwner: 5, settings: '销售订单设置',
    rights: { add: 80, audit: 85, remove: 87, execute: 88, revoke: 167 },
  },
  2: {
    prefix: 'LY-', goodsCode: 8, pictureOwner: 6, settings: '领用订单设置',
    rights: { add: 90, audit: 95, remove: 97, execute: 97, revoke: 168 },
  },
} as const
