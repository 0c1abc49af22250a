import { showOverlay } from '@/platform/feedback'
import OptionList from './OptionList.vue'

/** Shows a list over the screen: the tapped entry, or nothing when it was closed. `kind` says which field is shown. */
export function choose<Option>(options: readonly Option[], kind = ''): Promise<Option | undefined> {
  return showOverlay<Option>(OptionList, { options, kind })
}
