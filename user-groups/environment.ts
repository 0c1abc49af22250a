import type { ApiReply, Asked } from '@/kw/api/types'
import type * as userApi from '@/kw/api/userApi'
import type { EditedGroup } from './group'

export type GroupChange = 'add' | 'change' | 'remove'

/** What differs between the front ends that keep user groups. */
export interface UserGroupEnvironment {
  api: {
    [Name in 'appusergroupdeatil' | 'addappusergroup' | 'editappusergroup' | 'delusergroup']: Asked<typeof userApi[Name]>
  }
  /** Shows the groups that are stored. */
  lookUp: () => void
  confirm: (change: GroupChange, group: EditedGroup) => Promise<boolean>
  /** The screen closes when this ends. */
  tellSuccess: (change: GroupChange, reply: ApiReply) => Promise<void>
  /** How long a hint can be read, in milliseconds. */
  hintTime: number
  /** Rights that the company has no use for. They stay as they are. */
  hides?: (groupOfRights: string) => boolean
}
