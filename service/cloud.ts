import { createHash, createHmac, randomUUID } from 'node:crypto'
import type { Settings } from '@/kw/api/settings'
import type { User, World } from './world'

export interface Session {
  user: User
  world: World
  /** The only document that may be read with it, by its number. */
  sharedMvdh?: string
}

/** Everything on this server: the companies and who is signed in. */
export class Cloud {
  /** A service that starts again with the same key knows the sessions of the one before. */
  constructor(readonly settings: Settings, readonly worlds: World[], public sessionKey: string = randomUUID()) {}

  /** The company with this name, or the account set with it. */
  world(name: string): World | undefined {
    return this.worlds.find((world) => world.companyName === name || world.accountName === name)
  }

  digest(password: string): string {
    return createHash('sha256').update(password + this.settings.passwordSalt).digest('hex')
  }

  openSession(user: User, world: World): { token: string; access: string } {
    return { token: this.#tokenFor(user, world), access: this.#tokenFor(user, world) }
  }

  /** A token for somebody outside, who reads one document as this user would. */
  share(mvdh: string, user: User, world: World): string {
    return this.#tokenFor(user, world, mvdh)
  }

  /** Everybody has to sign in again. */
  endSessions(): void {
    this.sessionKey = randomUUID()
  }

  /** By the token of ordinary requests or the one of uploads; who has been stopped or blacklisted meanwhile has none. */
  session(token: string): Session | undefined {
    const [owner = '', signature] = token.split('.')
    if (signature !== this.#sign(owner)) return undefined
    const [worldId, userId, , sharedMvdh] = JSON.parse(Buffer.from(owner, 'base64url').toString()) as [number, number, string, string?]
    const world = this.worlds.find(({ id }) => id === worldId)
    const user = world?.users.find(({ id, stopped, isLy, isPublic }) => id === userId && !stopped && (isLy || !isPublic))
    return world && user && { user, world, sharedMvdh }
  }

  #tokenFor(user: User, world: World, ...shared: string[]): string {
    const owner = Buffer.from(JSON.stringify([world.id, user.id, randomUUID(), ...shared])).toString('base64url')
    return `${owner}.${this.#sign(owner)}`
  }

  #sign(owner: string): string {
    return createHmac('sha256', this.sessionKey).update(owner).digest('base64url')
  }
}
