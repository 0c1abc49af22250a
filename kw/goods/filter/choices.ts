/*
 * Opens one filter screen for either a warehouse or a goods type, and keeps "none" apart from no
 * answer.
 */
import type { TreeNode } from '@/kw/api/generalApi'
import type { Choice } from '@/kw/forms/formFields'
import type { WarehouseRow } from '@/kw/pickers'
import { openPicker } from '@/platform/navigation'

declare module '@/platform/navigation' {
  /** The empty text stands for "none". */
  interface Answers {
    warehouseData: [warehouse: WarehouseRow | '']
    goodsData: [goodsType: TreeNode | '']
  }
}

const SCREEN = '/pageB/goods/filter/filter'

/** The name of a warehouse that is in use. */
export async function chooseStockWarehouse(): Promise<string | undefined> {
  const warehouse = await openPicker('warehouseData', SCREEN, { type: 'warehouse', pageName: 'add-goods', isshowstop: false })
  // '' has no `ckName`, so without this check "none" would turn into undefined, the result for no
  // answer.
  return warehouse === '' ? '' : warehouse?.ckName
}

export async function chooseGoodsType(): Promise<Choice | undefined> {
  const type = await openPicker('goodsData', SCREEN, { type: 'type', pageName: 'add-goods' })
  // '' is falsy and falls through to the second half, which makes it a choice with empty id and
  // name; undefined stays undefined.
  return type && { id: type.id, name: type.name } || (type === '' ? { id: '', name: '' } : undefined)
}
