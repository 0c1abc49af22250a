/*
 * Names the server operations of the hosted stock and user group screens, each a function that
 * sends its body by a fixed method and path. `ask` makes them all and gives them the types of the
 * full client, so that code written for that client can call them unchanged.
 */
import { request } from '@/hosted/request'
import type * as locationBrowseApi from '@/kw/api/locationBrowseApi'
import type * as locationPickerApi from '@/kw/api/locationPickerApi'
import type * as shelfApi from '@/kw/api/shelfApi'
import type { Asked, HttpReply, Id } from '@/kw/api/types'
import type * as userApi from '@/kw/api/userApi'
import type * as warehouseListApi from '@/kw/api/warehouseListApi'

/**
 * With `never[]` as parameters, a function with any kind of body fits this constraint.
 */
type Original = (...body: never[]) => Promise<HttpReply>

/** Operations that the full client has too, asked in the name of the host's user. */
function ask<Operation extends Original>(method: 'GET' | 'POST' | 'DELETE', path: string, isChange = false): Asked<Operation> {
  // The reply is wrapped in `data`, where callers look for it. The cast hides the rest from the
  // compiler: nothing checks that method and path belong to the operation named as type, so the
  // three must be kept in step by hand.
  const asked = async (body?: object) => ({ data: await request(method, path, body, { isChange }) })
  return asked as unknown as Asked<Operation>
}

export const locationApi = {
  appbindck: ask<typeof locationBrowseApi.appbindck>('GET', 'Ck/appbindck?isAll=true'),
  appkwinfoprofile: ask<typeof locationBrowseApi.appkwinfoprofile>('GET', 'Kw/appkwinfoprofile'),
  appkwdetail: ask<typeof locationBrowseApi.appkwdetail>('GET', 'Kw/appkwdetail'),
  getKWInfo: ask<typeof locationBrowseApi.getKWInfo>('GET', 'Kw/appkwinfoquery'),
  addKW: ask<typeof locationBrowseApi.addKW>('POST', 'Kw/add', true),
  updateKW: ask<typeof locationBrowseApi.updateKW>('POST', 'Kw/update', true),
  deleteKW: ask<typeof locationBrowseApi.deleteKW>('POST', 'Kw/del', true),
}

export const queryKw = ask<typeof locationPickerApi.queryKw>('GET', 'Kw/query')
/**
 * Sent by POST, yet not a change: the last argument of `ask` decides that, not the method.
 */
export const queryckinstock = ask<typeof warehouseListApi.queryckinstock>('POST', 'Ck/queryckinstock')
export const queryckconf = ask<typeof shelfApi.queryckconf>('GET', 'Conf/queryckconf')
export const appstockquery = ask<typeof shelfApi.appstockquery>('GET', 'Kw/appstockquery')

/** Takes the bare list of ids. */
const delusergroup = ask<(ids: Id[]) => Promise<HttpReply>>('DELETE', 'User/delusergroup', true)

export const userGroupApi = {
  appusergroupdeatil: ask<typeof userApi.appusergroupdeatil>('GET', 'User/appusergroupdeatil'),
  addappusergroup: ask<typeof userApi.addappusergroup>('POST', 'User/addappusergroup', true),
  editappusergroup: ask<typeof userApi.editappusergroup>('POST', 'User/editappusergroup', true),
  // Screens pass an object, but the body is the list itself: `{ ids: [3, 7] }` goes out as `[3,
  // 7]`.
  delusergroup: ({ ids }: { ids: Id[] }) => delusergroup(ids),
}
