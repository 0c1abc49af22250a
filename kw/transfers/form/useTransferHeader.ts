/*
 * Builds the header form of a transfer and keeps the goods lines in step with the warehouses
 * chosen in it. The form works on `transfer.header` through a ref, so what is entered lands in the
 * transfer itself. A new giving warehouse reaches the lines through the watcher, a new receiving
 * one through the callback of its chooser, and both end in `showStockOf`.
 */
import { toRef, watch } from 'vue'
import type { Id } from '@/kw/api/types'
import { choosePerson, chooseWarehouse } from '@/kw/forms/choices'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { moveToWarehouse } from '@/kw/goods-lines'
import { shortToday } from '@/platform/dates'
import type { NewTransfer } from './newTransfer'

/** The header of a transfer that is being entered. */
export function useTransferHeader(transfer: NewTransfer, loadRecord?: () => Promise<void>) {
  const header = toRef(transfer, 'header')

  /** Whichever warehouse was chosen: what counts is what the one that gives the goods holds of them. */
  function showStockOf(ckid: Id): void {
    // The getter gives the warehouse chosen at the moment it is called, while `ckid` stays as it
    // was at the start. The two differ once another one is chosen in between.
    void moveToWarehouse(toRef(transfer, 'lines'), ckid, 'db', () => header.value.from.id)
  }

  // `sync` runs this within the assignment itself, before the code that follows it. The warehouse
  // that is already set at the start does not trigger it.
  watch(() => header.value.from.id, showStockOf, { flush: 'sync' })

  return useHeaderForm(header, {
    page: 'db',
    loadRecord,
    today: { field: 'date', write: shortToday },
    fields: () => [
      { field: 'date', caption: '单据日期', control: 'date', isMain: true, isFixed: true },
      { field: 'number', caption: '单据编号', control: 'text', placeholder: '不输入则自动编号', canScan: true },
      {
        field: 'type', caption: '调拨类型', control: 'chips', isMain: true,
        options: [{ value: 1, text: '调入' }, { value: 0, text: '调出' }],
      },
      {
        field: 'from', caption: '调出仓库', control: 'choice', isMain: true, isRequired: true, invitation: '请选择调出仓库',
        choose: () => chooseWarehouse(header.value.from, undefined, { id: 'dc', TransmType: header.value.type }),
      },
      {
        field: 'to', caption: '调入仓库', control: 'choice', isMain: true, isRequired: true, invitation: '请选择调入仓库',
        // A new receiver leaves `from.id` as it is, so the watcher stays silent and the callback
        // has to ask for the stock.
        choose: () => chooseWarehouse(header.value.to, () => showStockOf(header.value.from.id), { id: 'dr', TransmType: header.value.type }),
      },
      { field: 'handler', column: 'jbr', control: 'text', placeholder: '输入经办人', choose: async () => (await choosePerson())?.name },
      { field: 'remark', column: 'bz', control: 'text', placeholder: '输入备注' },
    ],
  })
}
