import { randomUUID } from 'node:crypto'
import { picturesOf } from './lookups'
import type { User, World } from './world'

const PICTURE_OF_A_USER = 10

/** Without a password of its own the account opens by phone number or work platform only. */
export function addUser(world: World, properties: Pick<User, 'userid' | 'name'> & Partial<User>): User {
  const user: User = {
    id: world.nextId(), phoneNo: '', passwordDigest: randomUUID(), rights: '', ckids: 'all', groupId: 0, depid: 0,
    isPublic: false, isLy: false, stopped: false, icon: '', ...properties,
  }
  world.users.push(user)
  return user
}

export function pictureOf(world: World, { id }: User) {
  return picturesOf(world, PICTURE_OF_A_USER, id).at(-1)
}

/** Work platforms know a picture of their own. */
export function iconOf(world: World, user: User): string {
  return pictureOf(world, user)?.path ?? user.icon
}
