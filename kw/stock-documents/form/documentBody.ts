import { amountsBody, customBody, type DocumentLine, goodsBody, splitByLocation } from '@/kw/goods-lines'
import type { StockDocument } from './stockDocument'
import { headerBody } from './stockHeader'

/** The document as the server takes it. */
export function documentBody(
  { id, mode, header, lines }: Pick<StockDocument, 'id' | 'mode' | 'header' | 'lines'>, { atCostPrice }: { atCostPrice: boolean },
) {
  return {
    ...headerBody(header),
    mid: id,
    isTempRk: header.isProvisional,
    rkmvdh: '',
    ckmvdh: '',
    rkactype: '',
    ckactype: '',
    ...mode === 'new' ? { shr: '' } : {},
    crklist: splitByLocation(lines).map((line) => lineBody(line, atCostPrice)),
  }
}

/** Each part of a line that lies on several locations names the amounts of the whole: the server computes its own. */
function lineBody(line: DocumentLine, atCostPrice: boolean) {
  return {
    ...goodsBody(line),
    hpd_id: line.hpd_id || 0,
    txm: line.txm,
    hplbName: line.hplb ?? '',
    msl: line.msl,
    ...amountsBody(line),
    ...atCostPrice ? { zj: undefined } : {},
    isNeedSerialNo: line.isNeedSerialNo,
    serialNos: line.serialNos ?? [],
    projectid: line.projectid ?? '',
    kws: line.kws,
    batchcode: line.batchcode ?? '',
    dqkc: line.kcsl ?? '',
    cbj: line.cost ?? line.rkckj ?? '',
    bz: line.bz ?? '',
    ...customBody(line.goodsCustom, 'hpRes'),
    ...customBody(line.custom, 'res'),
  }
}
