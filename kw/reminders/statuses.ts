/*
 * Ties each reminder status to its text and tone, and fixes the order for offering them.
 */
import type { ReminderStatus } from '@/kw/api/reminderApi'
import type { Tag } from '@/kw/components/tag'

export const statusTags: Record<ReminderStatus, Tag> = {
  2: { text: '已完成', tone: 'good' },
  1: { text: '待处理', tone: 'waiting' },
  3: { text: '逾期未处理', tone: 'bad' },
}

/** As people look for them. */
export const statuses: ReminderStatus[] = [2, 1, 3]
