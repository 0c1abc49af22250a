/** Positions in a scanned text, counted from 1, both ends included. They are texts as the company stored them. */
interface CodeCutting {
  goodsStart: string
  goodsEnd: string
  quantityStart: string
  quantityEnd: string
}

interface ScannedGoods {
  code: string
  /** 0 when the text holds none. */
  quantity: number
}

/** Without positions for the goods the whole text is their code. */
export function cutScannedCode(text: string, cutting: CodeCutting): ScannedGoods {
  const hasGoodsPositions = cutting.goodsStart !== '' || cutting.goodsEnd !== ''
  return {
    code: hasGoodsPositions ? part(text, cutting.goodsStart, cutting.goodsEnd) : text,
    quantity: Number(part(text, cutting.quantityStart, cutting.quantityEnd)) || 0,
  }
}

/** A single open end means from the beginning or to the end; two of them name no part. */
function part(text: string, from: string, to: string): string {
  if (from === '' && to === '') return ''
  return text.slice(Math.max(Number(from) - 1, 0) || 0, Number(to) || undefined)
}
