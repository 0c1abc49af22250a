import { showOverlay } from '@/platform/feedback'
import { rememberTop } from '@/platform/navigation'
import OptionList from './OptionList.vue'

/** Texts and figures, or what has a name. */
export type Named = string | number | { name: string }

type Options<Option> = readonly Option[] | (() => Promise<readonly Option[]>)

export interface ChoiceDetails {
  /** Names of people may come from WeCom. */
  arePeople?: boolean
  /** The name of what is chosen so far, which is marked. */
  current?: string
  /** Where the first entry is added, offered as long as there is none. */
  first?: { text: string, open: () => void }
}

/** How often somebody has been about to choose. */
let count = 0

/**
 * Shows a list over the screen: the tapped entry, or nothing when it was closed. Entries can be fetched first; whoever has
 * left the screen or its sheet meanwhile, or is choosing something else, is not asked.
 */
export function choose<Option extends Named>(options: Options<Option>, details: ChoiceDetails = {}): Promise<Option | undefined> {
  return show(options, details)
}

/** The same for several entries, of which none is ticked at first; `noneMeans` says what that stands for. */
export function chooseSeveral<Option extends Named>(options: Options<Option>, noneMeans: string): Promise<Option[] | undefined> {
  return show(options, { noneMeans })
}

async function show<Option, Answer>(options: Options<Option>, details: object): Promise<Answer | undefined> {
  count += 1
  const number = count
  if (typeof options !== 'function') return showOverlay<Answer>(OptionList, { options, ...details })
  const isStillHere = rememberTop()
  const fetched = await options()
  return isStillHere() && number === count ? show(fetched, details) : undefined
}
