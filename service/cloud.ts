import { createHash, randomUUID } from 'node:crypto'
import type { Settings } from '@/kw/api/settings'
import type { User, World } from './world'

export interface Session { token: string; access: string; user: User; world: World }

/** Everything on this server: the companies and who is signed in. */
export class Cloud {
  readonly #sessions = new Map<string, Session>()

  constructor(readonly settings: Settings, readonly worlds: World[]) {}

  /** The company with this name, or the account set with it. */
  world(name: string): World | undefined {
    return this.worlds.find((world) => world.companyName === name || world.accountName === name)
  }

  digest(password: string): string {
    return createHash('sha256').update(password + this.settings.passwordSalt).digest('hex')
  }

  openSession(user: User, world: World): Session {
    const session = { token: randomUUID(), access: randomUUID(), user, world }
    this.#sessions.set(session.token, session)
    this.#sessions.set(session.access, session)
    return session
  }

  /** By the token of ordinary requests or the one of uploads; a user stopped meanwhile has none. */
  session(token: string): Session | undefined {
    const session = this.#sessions.get(token)
    return session && !session.user.stopped && session.world.users.includes(session.user) ? session : undefined
  }
}
