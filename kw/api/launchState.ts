import { reactive } from 'vue'
import { readStored } from '@/platform/storage'

/** What screens want to know of how the client was opened. */
export const launchState = reactive({
  /** The company's id on a work platform that opened the client. */
  corpId: '',
  /** The device needs free space below the last control. */
  isFullSucreen: false,
  /** The reminder with which the client was launched. */
  transactionObj: undefined as Record<string, unknown> | undefined,
})

/** Who signed in last; the account-set switch signs in again with it. Never holds a password. */
export interface AuthInfo {
  companyName: string
  userName: string
  password?: ''
  /** The company's id on the work platform that signed the user in. */
  corpId?: string
}

export function readAuthInfo(): Partial<AuthInfo> {
  return readStored<AuthInfo>('authInfo') ?? {}
}
