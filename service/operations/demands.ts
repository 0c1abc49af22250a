import { demandAmount, demands } from '@/service/demands'
import { byId, contains, creatorOf, mayUseWarehouse } from '@/service/lookups'
import { insist, ok, page } from '@/service/reply'
import { defineOperations, type Handler } from './define'

export const demandOperations = defineOperations({
  apprequireorderquery({ query, user, world }) {
    const status = query.number('purchaeRequireStatus')
    const found = demands(world).filter((demand) => mayUseWarehouse(user, demand.ckid)
      && (!status || demand.status === status)
      && contains(query.text('creater'), creatorOf(world, demand))
      && contains(query.text('complexFlied'), demand.orderIndex, creatorOf(world, demand)))
    return page(found.map((demand) => {
      const { id, orderIndex, mvdt, status, isclose, ckid, lrsj, checkMsg, checkMan, checkTime, lines } = demand
      return {
        id, orderIndex, mvdt, status, isclose, amount: demandAmount(demand), detailTotal: lines.length, compressUrls: [],
        ckName: byId(world.warehouses, ckid)?.ckName ?? '', creater: creatorOf(world, demand), createtime: lrsj,
        checkMsg: checkMan ? checkMsg : null, checkMan, checkTime,
      }
    }), query)
  },

  stoprequireorder: setClosed(true),
  startrequireorder: setClosed(false),
})

function setClosed(isclose: boolean): Handler {
  return ({ query, user, world }) => {
    for (const id of query.ids('ids')) {
      const demand = byId(demands(world), id)
      insist(demand && mayUseWarehouse(user, demand.ckid), '采购需求不存在')
      demand.isclose = isclose
    }
    return ok(null, { msg: isclose ? '关闭成功' : '开启成功' })
  }
}
