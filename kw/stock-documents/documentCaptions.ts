/** Kinds of documents by the codes that routes carry. */
const CAPTIONS: Record<string, string> = {
  rk: '入库单',
  ck: '出库单',
  pd: '盘点单',
  db: '调拨单',
  df: '报废单',
  ds: '报损单',
  cgxq: '采购需求单',
  cg: '采购单',
  xs: '销售单',
  ly: '领用单',
}

export function documentCaption(kind: string): string {
  return CAPTIONS[kind] ?? ''
}
