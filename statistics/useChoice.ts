import { computed, ref, type Ref, type WritableComputedRef } from 'vue'
import { useEnvironment } from './environment'

/** What figures are shown by. A host may hide amounts at any time: `withoutAmounts` says what holds in place of a choice then. */
export function useChoice<Choice>(start: Choice, withoutAmounts: (choice: Choice) => Choice): WritableComputedRef<Choice> {
  const { showsAmounts } = useEnvironment()
  const chosen = ref(start) as Ref<Choice>
  return computed({
    get: () => showsAmounts() ? chosen.value : withoutAmounts(chosen.value),
    set(choice) { chosen.value = choice },
  })
}
