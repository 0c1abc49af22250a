import { ok, page } from '@/service/reply'
import { permissionGroups, userGroups } from '@/service/userGroups'
import { defineOperations } from './define'

export const userGroupOperations = defineOperations({
  getallappUser: ({ world }) => ok({
    rows: world.users.filter(({ stopped }) => !stopped).map(({ id, name, icon }) => ({ id, gid: id, name, icon })),
  }),

  querygroupUser: ({ query, world }) => page(userGroups(world).map(({ id, gname }) => ({ id, gname })), query),

  querypulicuser: ({ query, world }) => page(
    permissionGroups(world).map(({ id, groupName, isDefault }) => ({ id, groupName, isDefault })), query,
  ),

  /** The warehouses that a user can be given, also by somebody who may not use them himself. */
  norightckquesy: ({ query, world }) => page(
    world.warehouses.filter(({ stopped }) => !stopped).map(({ id, ckName }) => ({ id, ckName })), query,
  ),
})
