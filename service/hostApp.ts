import type { Cloud, Session } from './cloud'
import { may, warehousesOf } from './lookups'
import { userGroups } from './userGroups'
import type { World } from './world'

/**
 * What the page that plays a host app hands in for a user, and lets him choose and scan. Everybody may be anybody of the first
 * company; of others, whoever has signed in to them in the client can be himself, and is so unless somebody else is named.
 */
export function hostAppData(cloud: Cloud, userid: string, session: Session | undefined, origin: string) {
  const [first] = cloud.worlds as [World]
  const own = session?.world === first ? undefined : session
  const named = first.users.find((other) => other.userid === userid)
  const { user, world } = !named && own || { user: named ?? first.users[0]!, world: first }
  const stocked = world.goods.filter(({ id, hptm }) => hptm && world.ledger.stockOf({ hpid: id }) > 0)
  return {
    userInfo: {
      WebUrl: `${origin}/`, token: cloud.openSession(user, world).token, IsManageMsl: String(!may(user, 171)),
      isShowSelfCk: 'true', availableStock: 'true',
    },
    users: [
      ...own ? [{ id: '', name: `${own.user.name} (${own.world.companyName})` }] : [],
      ...first.users.filter(({ isPublic, stopped }) => !isPublic && !stopped).map(({ userid: id, name }) => ({ id, name: `${name} (${id})` })),
    ],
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
