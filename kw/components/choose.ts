import { showOverlay } from '@/platform/feedback'
import { rememberScreen } from '@/platform/navigation'
import OptionList from './OptionList.vue'

/**
 * Shows a list over the screen: the tapped entry, or nothing when it was closed. `kind` says which field is shown. Entries
 * can be fetched first; whoever has gone elsewhere meanwhile is not asked.
 */
export async function choose<Option>(
  options: readonly Option[] | (() => Promise<readonly Option[]>), kind = '',
): Promise<Option | undefined> {
  if (typeof options !== 'function') return showOverlay<Option>(OptionList, { options, kind })
  const isStillHere = rememberScreen()
  const fetched = await options()
  return isStillHere() ? choose(fetched, kind) : undefined
}
