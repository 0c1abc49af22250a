import type { HostChoice } from '@/kw/components/hostChoices'

type Id = number | string

/** What a screen makes of the host's answer to `choseCk`. `isText`: it came from iOS. */
interface Habit {
  /** Every choice is one, unless the screen looks at its type. */
  isWarehouse?: (choice: HostChoice, isText: boolean) => boolean
  /** How the server gets its id; as the host gives it where this is missing. */
  idOf?: (id: Id, isText: boolean) => Id
  /** Stands for all warehouses. */
  all?: Id
  /** Other choices don't even bring the figures up to date. */
  ignoresOthers?: boolean
}

const isTyped = ({ type }: HostChoice) => String(type) === '1'

/** Hosts and servers have got used to what differs here. */
const habits = {
  overview: {},
  analysis: { idOf: Number },
  ranking: { idOf: Number },
  periods: { idOf: (id, isText) => isText ? Number(id) : id },
  documentTypes: { isWarehouse: (choice, isText) => isText || isTyped(choice) },
  goodsTypes: { isWarehouse: isTyped },
  goodsRanking: { isWarehouse: isTyped, all: '', ignoresOthers: true },
} satisfies Record<string, Habit>

export type HostedScreen = keyof typeof habits

export function habitOf(screen: HostedScreen): Habit {
  return habits[screen]
}
