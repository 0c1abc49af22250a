/*
 * Turns a user who has already been identified into an open session and the answer that the client
 * gets. `signIn` opens the session, adds addresses on the caller's origin to what `profileOf`
 * gathers from the user, the company's features and its settings, and returns it all in one reply.
 */
import type { PublicRequest } from './operations/define'
import { setting } from './lookups'
import { ok, type Reply } from './reply'
import { groupOfAccount } from './simpleAccounts'
import type { User, World } from './world'

/** What the client keeps of the signed-in user. */
export function profileOf(user: User, world: World) {
  const isOn = (gid: string, itemID: string) => setting(world, gid, itemID) === '1'
  // Later keys win: the four switches at the end replace features of the same name. A user with
  // the warehouses 3 and 5 gets `ckidrights` '3,5', one with 'all' gets ''.
  return {
    id: user.id, userid: user.userid, name: user.name, userName: user.userid, phoneNo: user.phoneNo,
    companyName: world.companyName, accountName: world.accountName,
    rights: user.rights, ckidrights: user.ckids === 'all' ? '' : user.ckids.join(','),
    isLy: user.isLy, isPublic: user.isPublic, isHavePulicCkRight: user.isPublic && user.isLy && groupOfAccount(world, user) !== undefined,
    isPublicUserName: false, systemUserInfos: [] as string[],
    ...world.features,
    isStartRkCheck: isOn('全局参数', '入库单据审核'), isStartCkCheck: isOn('全局参数', '出库单据审核'),
    isStartRkComfirm: isOn('全局设置', '入库单据确认'), isStartCkComfirm: isOn('全局设置', '出库单据确认'),
  }
}

/** Opens a session and answers as every kind of sign-in does. */
export function signIn({ cloud, origin }: PublicRequest, user: User, world: World): Reply {
  const { token, access } = cloud.openSession(user, world)
  const profile = {
    ...profileOf(user, world),
    aiUrl: `${origin}/outside/assistant.html?company=${world.id}`, defaultAnnualSummaryUrl: '', appPrinturl: `${origin}/api/Print/service`,
  }
  return ok({
    access, token, WebUrl: `${origin}/`, profile,
    isbatch: setting(world, '全局设置', '批次') === '1',
  })
}
