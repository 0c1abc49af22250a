import { post } from './operation'
import type { Id } from './types'

/** A refusal that lists lines says which of them cannot be counted. */
export const addPd = post<{ rows?: { hpid: Id }[] } | undefined, object>('addPd', {
  handsBack: ({ resData }) => Boolean(resData?.rows?.length),
})
