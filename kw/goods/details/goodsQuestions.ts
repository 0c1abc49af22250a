/*
 * Starts the requests for an item's details side by side and hands back their promises unawaited,
 * so that the caller can show each part as it arrives and has to handle each failure.
 */
import { gethpimg } from '@/kw/api/docHistoryApi'
import {
  configQuery, getNewImg, gethpstockandamountinfo, hpavgcbjanalyse, hpckinfo, hpDetailsQuery, hpdocinfo,
  hpearlywarningandhpcbzjstatistics,
} from '@/kw/api/goodsApi'
import { isRequisitioner } from '@/kw/company/rights'
import type { OpenedGoods } from '../stock/openStock'

const ATTACHMENTS = 7

/** Asks for all parts of the details at once. What simple accounts may not see is left out. */
export function askAboutGoods({ id: hpid, hpIsStop }: OpenedGoods) {
  // Shared by the two paged questions, which differ in size: warehouses come in one page of up to
  // 99999, movements as the first 5.
  const page = { hpid, pageindex: 1 }
  return {
    captions: configQuery(),
    pictures: getNewImg({ hpid }),
    record: hpDetailsQuery({ pageIndex: 1, pageSize: 99999, data: { hpid, isStop: Boolean(hpIsStop), isapp: true } }),
    warehouses: hpckinfo({ ...page, pagesize: 99999 }),
    summary: gethpstockandamountinfo({ hpid }),
    warnings: hpearlywarningandhpcbzjstatistics({ hpid }),
    attachments: gethpimg({ hpid, type: ATTACHMENTS }),
    ...isRequisitioner() ? {} : { movements: hpdocinfo({ ...page, pagesize: 5 }), costs: hpavgcbjanalyse({ hpid }) },
  }
}
