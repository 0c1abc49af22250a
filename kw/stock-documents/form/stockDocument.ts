import { reactive, toRef } from 'vue'
import { insistOnRecord } from '@/kw/api/requestEnded'
import type { Id } from '@/kw/api/types'
import { askForStockDocument } from '@/kw/documents/storedDocuments'
import { type DocumentLine, moveToWarehouse } from '@/kw/goods-lines'
import { type Attachments, takeAttachments } from '@/kw/pictures'
import { type Direction, laterDate } from '../directions'
import { lineFrom } from '../documentLines'
import { changedHeader, copiedHeader, newHeader, type StockHeader, today } from './stockHeader'

/** How the form was opened; "repeat" is one more document after a save. */
export type Mode = 'new' | 'edit' | 'copy' | 'repeat'

/** A stock-in or stock-out document while it is being entered. */
export interface StockDocument extends Attachments {
  /** 0 until it is stored. */
  id: Id
  direction: Direction
  mode: Mode
  header: StockHeader
  lines: DocumentLine[]
}

export function newStockDocument(direction: Direction, mode: Mode): StockDocument {
  const header = newHeader(laterDate(direction) ? '' : today())
  return reactive({ id: 0, direction, mode, header, lines: [], pictures: [], files: [], removed: [] })
}

/** What a copy takes over beside the header. */
interface CopyChoice {
  hasPrices: boolean
  hasPictures: boolean
}

/** Fills the document from a stored one. One more document gets everything but the lines. */
export async function loadStockDocument(document: StockDocument, mvdh: string, copy: CopyChoice): Promise<void> {
  const { data } = await askForStockDocument(mvdh)
  const { moveds, pics } = data.resData
  const movem = insistOnRecord(data.resData.movem)
  const isCopy = document.mode === 'copy'
  const isChange = document.mode === 'edit'
  document.id = isChange ? movem.mid : 0
  document.header = isChange ? changedHeader(movem) : copiedHeader(movem)
  if (document.mode !== 'repeat') {
    document.lines = moveds.map((line) => lineFrom(line, document.direction, !isCopy || copy.hasPrices, movem.ckid))
  }
  if (isCopy && !copy.hasPictures) return
  takeAttachments(document, pics?.rows, async () => (await askForStockDocument(mvdh)).data.resData.pics?.rows)
}

/** Goods that were chosen already stay, and show what the new warehouse holds of them. */
export async function takeLinesTo(document: StockDocument, ckid: Id): Promise<void> {
  await moveToWarehouse(toRef(document, 'lines'), ckid, document.direction, () => document.header.warehouse.id)
}
