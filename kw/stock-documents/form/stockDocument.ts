import { reactive, toRef } from 'vue'
import { rkckbind } from '@/kw/api/generalApi'
import type { Id, StoredPicture } from '@/kw/api/types'
import { type DocumentLine, moveToWarehouse } from '@/kw/goods-lines'
import { arePicturesUnderWay, type ImageItem, inTurn, isFile, withStored } from '@/kw/pictures'
import { type Direction, laterDate } from '@/kw/stock-documents/directions'
import { lineFrom } from '@/kw/stock-documents/documentLines'
import { type DocumentHeader, headerFrom, type Mode, newHeader, today } from './documentHeader'

/** A stock-in or stock-out document while it is being entered. */
export interface StockDocument {
  direction: Direction
  mode: Mode
  header: DocumentHeader
  lines: DocumentLine[]
  pictures: ImageItem[]
  /** Stored attachments that are no pictures. */
  files: StoredPicture[]
  /** Ids of the stored pictures and files that the user took away. */
  removed: Id[]
}

export function newStockDocument(direction: Direction, mode: Mode): StockDocument {
  const header = newHeader(laterDate(direction) ? '' : today())
  return reactive({ direction, mode, header, lines: [], pictures: [], files: [], removed: [] })
}

/** What a copy takes over beside the header. */
interface CopyChoice {
  hasPrices: boolean
  hasPictures: boolean
}

/** Fills the document from a stored one. One more document gets everything but the lines. */
export async function loadStockDocument(document: StockDocument, mvdh: string, copy: CopyChoice): Promise<void> {
  const { data } = await rkckbind({ mvdh, isapp: true })
  const { movem, moveds, pics } = data.resData
  const isCopy = document.mode === 'copy'
  document.header = headerFrom(movem, document.mode)
  if (document.mode !== 'repeat') document.lines = moveds.map((line) => lineFrom(line, !isCopy || copy.hasPrices, movem.ckid))
  if (isCopy && !copy.hasPictures) return
  takeAttachments(document, pics?.rows)
  if (arePicturesUnderWay()) void inTurn(() => loadAttachments(document, mvdh))
}

/** Right after its save, the pictures of a document are still being stored. */
async function loadAttachments(document: StockDocument, mvdh: string): Promise<void> {
  const { data } = await rkckbind({ mvdh, isapp: true })
  takeAttachments(document, data.resData.pics?.rows)
}

function takeAttachments(document: StockDocument, rows: StoredPicture[] = []): void {
  document.pictures = withStored(document.pictures, rows, document.removed)
  document.files = rows.filter((row) => isFile(row) && !document.removed.includes(row.id))
}

/** Goods that were chosen already stay, and show what the new warehouse holds of them. */
export async function takeLinesTo(document: StockDocument, ckid: Id): Promise<void> {
  await moveToWarehouse(toRef(document, 'lines'), ckid, document.direction, () => document.header.warehouse.id)
}
