import { reactive } from 'vue'
import type { DeliveryNote, Receipt } from '@/kw/api/orderDocApi'
import { tell } from '@/kw/locale/dialogs'
import { parseTime } from '@/platform/dates'
import { showOverlay } from '@/platform/feedback'
import ReceiptSheet from './ReceiptSheet.vue'

/** The sender records a receipt for somebody, or the recipient does it himself, with the code on the note. */
export const receiptWays = {
  manual: {
    isManual: true, unit: '种', remark: '签收备注', remarkHint: '请输入', done: '签收成功',
    missing: { signer: '签收人不能为空', phone: undefined },
  },
  scanned: {
    isManual: undefined, unit: '条', remark: '备注', remarkHint: '请填写收货备注信息', done: '收货成功',
    missing: { signer: '请输入签收人姓名', phone: '请输入签收人电话' },
  },
} as const

export interface Totals { lines: number, quantity: number }

/**
 * Has the receipt of a note entered and sent; true when the server has taken it. Mostly the one signs for whom the goods
 * are; what was typed instead stays for another try.
 */
export function useReceipt(way: keyof typeof receiptWays): (note: DeliveryNote, totals: Totals) => Promise<boolean> {
  const receipt = reactive<Receipt>({ signer: '', signerPhone: '', signTime: '', signRemark: '' })
  let proposed = { signer: '', signerPhone: '' }
  return async (note, totals) => {
    if (receipt.signer === proposed.signer && receipt.signerPhone === proposed.signerPhone) {
      proposed = { signer: note.deliveryRecipient, signerPhone: note.deliveryRecipientPhone }
      Object.assign(receipt, proposed)
    }
    if (way === 'manual') receipt.signTime = parseTime(new Date(), '{y}/{m}/{d}')!
    const isDone = await showOverlay<true>(ReceiptSheet, { note, totals, receipt, way: receiptWays[way] })
    if (isDone) await tell(receiptWays[way].done)
    return Boolean(isDone)
  }
}
