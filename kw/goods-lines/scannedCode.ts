/** Positions in a scanned text, counted from 1, both ends included. They are texts as the company stored them. */
export interface CodeCutting {
  goodsFrom: string
  goodsTo: string
  quantityFrom: string
  quantityTo: string
}

export interface ScannedGoods {
  code: string
  /** 0 when the text holds none. */
  quantity: number
}

/** Without positions for the goods the whole text is their code. */
export function cutScannedCode(text: string, cutting: CodeCutting): ScannedGoods {
  const hasGoodsPositions = cutting.goodsFrom !== '' || cutting.goodsTo !== ''
  return {
    code: hasGoodsPositions ? part(text, cutting.goodsFrom, cutting.goodsTo) : text,
    quantity: Number(part(text, cutting.quantityFrom, cutting.quantityTo)) || 0,
  }
}

/** A single open end means from the beginning or to the end; two of them name no part. */
function part(text: string, from: string, to: string): string {
  if (from === '' && to === '') return ''
  return text.slice(Math.max(Number(from) - 1, 0) || 0, Number(to) || undefined)
}
