import type { Cloud } from './cloud'
import { may, warehousesOf } from './lookups'
import { userGroups } from './userGroups'

/** What the page that plays a host app hands in for a user of the first company, and lets him choose and scan. */
export function hostAppData(cloud: Cloud, userid: string, origin: string) {
  const world = cloud.worlds[0]!
  const user = world.users.find((other) => other.userid === userid) ?? world.users[0]!
  const stocked = world.goods.filter(({ id, hptm }) => hptm && world.ledger.stockOf({ hpid: id }) > 0)
  return {
    userInfo: {
      WebUrl: `${origin}/`, token: cloud.openSession(user, world).token, IsManageMsl: String(!may(user, 171)),
      isShowSelfCk: 'true', availableStock: 'true',
    },
    users: world.users.filter(({ isPublic, stopped }) => !isPublic && !stopped).map((other) => ({ id: other.userid, name: other.name })),
    warehouses: warehousesOf(world, user).map(({ id, ckName: name }) => ({ id, name })),
    categories: world.trees.hplx.map(({ id, name, index }) => ({ id, name, index })),
    manufacturers: [...new Set(world.goods.map(({ sccs }) => sccs).filter(Boolean))].map((name) => ({ name })),
    codes: [
      ...stocked.slice(0, 5).map(({ hptm: name, hpmc: note }) => ({ name, note })),
      ...world.locations.slice(0, 5).map(({ name }) => ({ name, note: '库位' })),
    ],
    groups: userGroups(world).map(({ id, gname: name }) => ({ id, name })),
  }
}
