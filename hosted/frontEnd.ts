/** What differs between the front ends that a host app opens. */
interface FrontEnd {
  /** Where the session of its requests is kept. The host hands it in through a function of the same name. */
  sessionKey: 'userInfo' | 'userInfo2'
  /** Where its operations lie below the service's address. */
  operations: string
  /** What the host may call before the screen is there that answers. */
  hostCalls: string[]
  /** How legends write nothing. */
  legendZero: string
}

export const frontEnds = {
  stock: {
    sessionKey: 'userInfo2', operations: 'api/', hostCalls: ['postCK', 'getType', 'getTypeIos', 'getUserGroupsId'], legendZero: '0.00万',
  },
  Datadisplay: {
    sessionKey: 'userInfo', operations: 'api/App/', hostCalls: ['postCK', 'getType', 'getTypeIos'], legendZero: '0',
  },
} satisfies Record<string, FrontEnd>

export type FrontEndName = keyof typeof frontEnds

/** The one that runs. */
export let frontEnd: FrontEnd = frontEnds.stock

export function chooseFrontEnd(name: FrontEndName): void {
  frontEnd = frontEnds[name]
}
