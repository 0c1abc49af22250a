import { showOverlay } from '@/platform/feedback'
import OptionList from './OptionList.vue'

/** Texts and figures, or what has a name. */
export type Named = string | number | { name: string }

/** What is fetched first shows at once that it is coming. */
export type Options<Option> = readonly Option[] | (() => Promise<readonly Option[]>)

export interface ChoiceDetails {
  /** Names of people may come from WeCom. */
  arePeople?: boolean
  /** The name of what is chosen so far, which is marked. */
  current?: string
  /** Where the first entry is added, offered as long as there is none. */
  first?: { text: string, open: () => void }
  /** What happens in place of a fetched list without entries. */
  whenEmpty?: () => unknown
}

/** Shows a list over the screen: the tapped entry, or nothing when it was closed. */
export function choose<Option extends Named>(options: Options<Option>, details: ChoiceDetails = {}): Promise<Option | undefined> {
  return showOverlay(OptionList, { options, ...details })
}

/** The same for several entries, of which none is ticked at first; `noneMeans` says what that stands for. */
export function chooseSeveral<Option extends Named>(options: Options<Option>, noneMeans: string): Promise<Option[] | undefined> {
  return showOverlay(OptionList, { options, noneMeans })
}
