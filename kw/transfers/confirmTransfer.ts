import { confirmAndResend } from '@/kw/api/confirmAndResend'
import { type TransferConfirmation, transmckconfrim, transmrkconfrim } from '@/kw/api/docHistoryApi'
import { tell } from '@/kw/locale/dialogs'

/** The goods leave the one warehouse (`ck`) or arrive in the other (`rk`). */
export type Side = 'ck' | 'rk'

/** Ends when the server has taken it; what it has to say about that, the user has read. */
export async function confirmTransfer(
  side: Side, body: () => TransferConfirmation | Promise<TransferConfirmation>, options?: { onlyLatest: boolean },
): Promise<void> {
  const { status, errorMsg, msg } = await confirmAndResend(side === 'ck' ? transmckconfrim : transmrkconfrim, body, options)
  const reason = errorMsg || msg
  if (!status && reason) await tell(reason)
}
