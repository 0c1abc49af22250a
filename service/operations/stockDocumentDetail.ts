/*
 * Builds the header of one stock document with its pictures, and puts rejected documents back to
 * the state in which they wait for their audit. The header joins the stored document with names
 * looked up by id; a project or order that is not found gives an empty text. Resubmitting covers
 * stock documents, transfers and orders, and changes the status on the stored object itself.
 */
import { entryId } from '@/service/documentStates'
import { byId, creatorOf, departmentName, mayUseWarehouse, picturesOf, warehouseName } from '@/service/lookups'
import { insist, ok } from '@/service/reply'
import { addressOf, shipmentOf } from '@/service/shipments'
import { recordStep } from '@/service/transferStates'
import { defineOperations } from './define'
import { record } from './orders'

export const stockDocumentDetailOperations = defineOperations({
  /** The header of a document, by its number or, right after it was saved, by its id. */
  rkckmainquery({ query, user, world }) {
    // The id may carry the minus sign that names an unfinished document, hence Math.abs.
    const document = query.has('mvdh')
      ? world.stockDocuments.find(({ mvdh }) => mvdh === query.text('mvdh'))
      : byId(world.stockDocuments, Math.abs(query.number('id')))
    insist(document && mayUseWarehouse(user, document.ckid), '单据不存在')
    const { id, mvdt, mvdh, status, mType, actType, lyr, jbr, tel, bz, projectid, lrsj, shyj, shr, shsj } = document
    // Keys of custom fields leave with their first 'res' turned into 'Res', so res1 becomes Res1.
    return ok({
      data: {
        mid: id, hpm_id: entryId(id), mvdh, mvdt, status, mType, actType, lyr, jbr, tel, bz, lrsj, shyj, shr, shsj,
        lrr: creatorOf(world, document),
        ckName: warehouseName(world, document.ckid), depName: departmentName(world, document.depid),
        dwid: document.dwid, dwName: document.dwName, officeaddress: addressOf(world, document),
        projectid, projectname: byId(world.projects, projectid)?.name ?? '',
        orderindex: byId(world.orders, document.orderid)?.orderindex ?? '', isTempRk: document.isTempRk ?? false,
        scrapMvdh: mType === 5 ? document.sourceMvdh : '', lossMvdh: mType === 6 ? document.sourceMvdh : '',
        ...shipmentOf(world, document),
        ...Object.fromEntries(Object.entries(document.custom).map(([key, value]) => [key.replace('res', 'Res'), value])),
      },
      pics: picturesOf(world, document.direction, id).map((picture) => ({
        id: picture.id, FileName: picture.fileName, ImageURL: picture.path,
      })),
    })
  },

  /** Sends a rejected document back to its auditor. */
  resubmitdoc({ query, user, world }) {
    const [kind, id] = [query.number('appDocInfoEnum'), query.number('docid')]
    // The id alone does not tell the kind of document, so it is looked up in all three collections
    // and kind decides which result counts.
    const [document, transfer, order] = [byId(world.stockDocuments, id), byId(world.transfers, id), byId(world.orders, id)]
    // Kinds 1 and 2 equal the direction of a stock document, 3 is a transfer, and above that kind
    // - 4 is the dirc of an order, so 5 means dirc 1. A rejected order has status 1, the others
    // have -1.
    const rejected = kind <= 2 ? document?.status === -1 && document.direction === kind && document
      : kind === 3 ? transfer?.actStatus === -1 && transfer
        : order?.status === 1 && order.dirc === kind - 4 && order
    insist(rejected, '单据不是被驳回状态')
    insist(rejected.lrrid === user.id, '只能重新提交本人的单据')
    // The fields tell the types apart: actStatus marks a transfer, log an order.
    if ('actStatus' in rejected) {
      rejected.actStatus = 0
      recordStep(world, user, rejected, '重新提交')
    } else {
      rejected.status = 0
      if ('log' in rejected) record(world, user, rejected, '重新提交')
    }
    return ok(null, { msg: '提交成功' })
  },
})
