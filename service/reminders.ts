import { dayOf } from '@/platform/dates'
import { byId, picturesOf, timestamp, today } from './lookups'
import { defineTable, type User, type World } from './world'

export interface Reminder {
  id: number
  number: string
  type: string
  head: string
  /** Day on which it is due. */
  due: string
  /** Months after which it is due again; 0 for one that is due once. */
  cycle: number
  info: string
  standards: string
  note: string
  creator: string
  created: string
  isDone: boolean
}

interface Processing {
  id: number
  reminder: number
  person: string
  personId: string
  day: string
  note: string
  /** Who has entered it. */
  userId: number
}

const plans: [type: string, cycle: number, info: string, standards: string][] = [
  ['付款提醒', 0, '采购单尾款', '核对发票后付款，并保存付款回单'],
  ['合同到期', 0, '仓库租赁合同', '提前一个月与房东确认是否续租'],
  ['设备保养', 3, '叉车', '更换机油，检查刹车和轮胎，拍照留存'],
  ['证件年审', 12, '消防器材检验证', '送检后把新证书上传'],
]

/** One every few days around today: some are overdue, some done. A new company is reminded of its first count. */
export const reminders = defineTable((world): Reminder[] => {
  if (world.isNew) {
    const reminder = remind(world, 1, 7, ['盘点提醒', 0, '首次盘点', '按库位清点全部货品，并保存盘点单'])
    return [{ ...reminder, head: world.users[0]!.name, created: timestamp(world) }]
  }
  const heads = [...world.users.slice(0, 2), ...world.people.slice(0, 3)]
  return Array.from({ length: 26 }, (_, place) => {
    const [type, cycle, info, standards] = plans[place % plans.length]!
    const reminder = remind(world, place + 1, (place - 13) * 3, [type, cycle, `${info}${place + 1}号`, standards])
    return { ...reminder, head: heads[place % heads.length]!.name, isDone: place < 10 }
  })
})

function remind(world: World, number: number, days: number, [type, cycle, info, standards]: typeof plans[number]): Reminder {
  const due = new Date(world.now())
  due.setDate(due.getDate() + days)
  const day = dayOf(due)
  return {
    id: world.nextId(), number: `SW-${day.replaceAll('-', '')}${String(number).padStart(2, '0')}`, type, head: '', due: day, cycle,
    info, standards, note: '', creator: world.users[0]!.name, created: `${day.slice(0, 7)}-01 09:00:00`, isDone: false,
  }
}

export const processings = defineTable((world): Processing[] => reminders(world).filter(({ isDone }) => isDone).map((reminder) => ({
  id: world.nextId(), reminder: reminder.id, person: reminder.head, personId: '', day: reminder.due, note: '已按标准处理',
  userId: world.users[0]!.id,
})))

/** 1 waits, 2 is done, 3 is overdue. */
export function statusOf(world: World, { isDone, due }: Reminder): 1 | 2 | 3 {
  return isDone ? 2 : due < today(world) ? 3 : 1
}

/** What somebody has to deal with, or has asked others to. */
export function remindersOf(world: World, { name, eid = 0 }: User): Reminder[] {
  const names = [name, byId(world.people, eid)?.name]
  return reminders(world).filter(({ head, creator }) => names.includes(head) || names.includes(creator))
}

export function openReminders(world: World, user: User): number {
  return remindersOf(world, user).filter(({ isDone }) => !isDone).length
}

export function attachmentsOf(world: World, { id }: Processing) {
  return picturesOf(world, 'process', id)
}
