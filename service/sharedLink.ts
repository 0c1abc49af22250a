/*
 * Makes a link by which an outsider reads one stock document, and decides what a call with that
 * link may see. `sharedLink` puts a token from `cloud.share` into the address; the server then
 * asks `isShared` before each operation of such a session, and operations not listed there are
 * refused.
 */
import type { Session } from './cloud'
import { byId } from './lookups'
import type { OperationKey } from './operations/define'
import type { Parameters } from './parameters'
import type { Service } from './server'
import type { StockDocument } from './world'

/** The address under which somebody outside the company reads one of its documents. */
export function sharedLink({ cloud, world }: Service, { mvdh, direction }: StockDocument, origin: string): string {
  const reader = world.users.find(({ userid }) => userid === 'viewer')!
  const query = new URLSearchParams({
    mvdh, type: direction === 1 ? 'rk' : 'ck', token: cloud.share(mvdh, reader, world), url: `${origin}/`,
  })
  // `URLSearchParams` writes a space as `+` and a real plus as `%2B`, so each `+` left here is a
  // space.
  return `${origin}/kw/#/pageA/contactOrder/contactOrder?${query.toString().replaceAll('+', '%20')}`
}

/** With a shared document one can read it, and what it was made from. */
export function isShared({ world, sharedMvdh }: Session, operation: OperationKey, query: Parameters): boolean {
  const document = world.stockDocuments.find(({ mvdh }) => mvdh === sharedMvdh)
  const order = byId(world.orders, document?.orderid ?? 0)
  switch (operation) {
    case 'configQuery': return true
    case 'rkckmainquery':
    case 'rkckbind': return query.text('mvdh') === sharedMvdh
    case 'apporderdocinfoquery':
    case 'apporderdetailquery': return query.text('orderindex') === order?.orderindex
    case 'getscrapmain':
    case 'getscrapdetail':
    case 'getlossmain':
    case 'getlossdetail': return query.text('orderIndex') === document?.sourceMvdh
    default: return false
  }
}
