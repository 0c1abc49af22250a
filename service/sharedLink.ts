import type { Service } from './server'
import type { StockDocument } from './world'

/** The address under which somebody outside the company reads one of its documents. */
export function sharedLink({ cloud, world }: Service, { mvdh, direction }: StockDocument, origin: string): string {
  const reader = world.users.find(({ userid }) => userid === 'viewer')!
  const query = new URLSearchParams({
    mvdh, type: direction === 1 ? 'rk' : 'ck', token: cloud.openSession(reader, world).token, url: `${origin}/`,
  })
  return `${origin}/kw/#/pageA/contactOrder/contactOrder?${query.toString().replaceAll('+', '%20')}`
}
