import { byId, mayUseWarehouse, picturesOf, treeNode } from '../lookups'
import { insist, ok } from '../reply'
import { defineOperations } from './define'

export const stockDocumentDetailOperations = defineOperations({
  /** The header of a document, by its number or, right after it was saved, by its id. */
  rkckmainquery({ query, user, world }) {
    const document = query.has('mvdh')
      ? world.stockDocuments.find(({ mvdh }) => mvdh === query.text('mvdh'))
      : byId(world.stockDocuments, Math.abs(query.number('id')))
    insist(document && mayUseWarehouse(user, document.ckid), '单据不存在')
    const { id, mvdt, mvdh, status, mType, actType, lyr, jbr, tel, bz, projectid, lrsj, shyj, shr, shsj } = document
    return ok({
      data: {
        mid: id, hpm_id: id, mvdh, mvdt, status, mType, actType, lyr, jbr, tel, bz, lrsj, shyj, shr, shsj,
        lrr: byId(world.users, document.lrrid)?.name ?? '',
        ckName: byId(world.warehouses, document.ckid)?.ckName ?? '',
        depName: treeNode(world, 'dep', document.depid)?.name ?? '', dwName: document.dwName,
        projectid, projectname: byId(world.projects, projectid)?.name ?? '',
        orderindex: byId(world.orders, document.orderid)?.orderindex ?? '', isTempRk: document.isTempRk ?? false,
        ...Object.fromEntries(Object.entries(document.custom).map(([key, value]) => [key.replace('res', 'Res'), value])),
      },
      pics: picturesOf(world, document.direction, id).map((picture) => ({
        id: picture.id, FileName: picture.fileName, ImageURL: picture.path,
      })),
    })
  },
})
