import { showOverlay } from '@/platform/feedback'
import { rememberScreen } from '@/platform/navigation'
import OptionList from './OptionList.vue'

/** How often somebody has been about to choose. */
let count = 0

/**
 * Shows a list over the screen: the tapped entry, or nothing when it was closed. `kind` says which field is shown. Entries
 * can be fetched first; whoever has gone elsewhere meanwhile, or is choosing something else, is not asked.
 */
export async function choose<Option>(
  options: readonly Option[] | (() => Promise<readonly Option[]>), kind = '',
): Promise<Option | undefined> {
  count += 1
  const number = count
  if (typeof options !== 'function') return showOverlay<Option>(OptionList, { options, kind })
  const isStillHere = rememberScreen()
  const fetched = await options()
  return isStillHere() && number === count ? choose(fetched, kind) : undefined
}
