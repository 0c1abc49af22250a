import { computed, shallowReactive, watch } from 'vue'
import { refusalIn } from '@/kw/api/requestEnded'
import { type Question, useEnvironment, type Warehouse } from './environment'
import { useScreenAround } from './useStatisticsScreen'

export interface Figures<Shown = unknown> {
  /** Stays while other figures are on their way, and when they do not come. */
  shown?: Shown
  /** What is shown answers an earlier question. */
  isOutdated: boolean
  hasFailed: boolean
  /** Why the server has refused them. */
  refusal?: string
  load: () => Promise<void>
}

const MOST_REMEMBERED = 200

/** So that another look at the same figures shows something at once. */
const remembered = new Map<string, unknown>()

/**
 * The figures of a section. They follow the choices from which `ask` makes its question, and the screen's warehouse;
 * stale answers, to an earlier choice, are dropped.
 */
export function useFigures<Shown>(
  ask: (ckid: Warehouse['ckid']) => Question<Shown>, screen = useScreenAround(),
): Figures<Shown> {
  const environment = useEnvironment()
  const question = computed(() => ask(screen.warehouse.value.ckid))
  let awaited: { key: string } | undefined

  const figures: Figures<Shown> = shallowReactive({ shown: undefined, isOutdated: true, hasFailed: false, load })

  async function load(): Promise<void> {
    const key = JSON.stringify([environment.account(), question.value])
    if (key === awaited?.key) return
    const asked = awaited = { key }
    figures.hasFailed = false
    figures.isOutdated = !remembered.has(key)
    if (!figures.isOutdated) figures.shown = remembered.get(key) as Shown
    try {
      const answer = withLists(await environment.ask(question.value))
      remember(key, answer)
      if (asked !== awaited) return
      figures.shown = answer
      figures.isOutdated = false
    } catch (error) {
      if (asked === awaited) Object.assign(figures, { hasFailed: true, refusal: refusalIn(error) })
      throw error
    } finally {
      if (asked === awaited) awaited = undefined
    }
  }

  screen.whenDue(load)
  watch(question, load)
  return figures
}

/** Where there is nothing, servers leave these out, or send null. */
const lists = {
  rows: [], countmovemdatas: [], mslmovemdatas: [], amountmovemdatas: [], movedMslactypeinos: [], movedAmountactypeinos: [],
}

function withLists<Answer>(answer: Answer): Answer {
  const given = Object.entries(answer ?? {}).filter(([, value]) => value !== null)
  return { ...lists, ...Object.fromEntries(given) } as Answer
}

function remember(key: string, answer: unknown): void {
  remembered.delete(key)
  remembered.set(key, answer)
  if (remembered.size > MOST_REMEMBERED) remembered.delete(remembered.keys().next().value!)
}
