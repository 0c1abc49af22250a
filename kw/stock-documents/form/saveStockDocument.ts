import { confirmAndResend } from '@/kw/api/confirmAndResend'
import type { Id } from '@/kw/api/types'
import { companySettings } from '@/kw/company/company'
import { kinds } from '@/kw/documents/kinds'
import { goesAtCostPrice } from '@/kw/goods-lines'
import { savePictures } from '@/kw/pictures'
import { directions } from '../directions'
import { documentBody } from './documentBody'
import type { StockDocument } from './stockDocument'

/** Ends when the server has taken the document; its pictures are still on their way then. */
export async function saveStockDocument(document: StockDocument) {
  const { direction, mode } = document
  const { add, edit } = directions[direction]
  const atCostPrice = goesAtCostPrice(direction, companySettings())
  const reply = await confirmAndResend(mode === 'edit' ? edit : add, () => documentBody(document, { atCostPrice }))
  void storeAttachments(document, reply.resData)
  return reply
}

/** A new document also gets those of the one it was copied from. */
async function storeAttachments(document: StockDocument, newId: Id): Promise<void> {
  const { id, direction, mode, pictures, files, removed } = document
  const isNewDocument = mode !== 'edit'
  if (isNewDocument && pictures.length + files.length === 0) return
  await savePictures({
    owner: isNewDocument ? newId : -id,
    type: kinds[direction].pictureOwner,
    list: pictures,
    files: files.map((file) => file.id),
    removed,
    isNewDocument,
  })
}
