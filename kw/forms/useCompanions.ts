import { ref } from 'vue'
import { useDraft } from '@/platform/navigation'
import type { Choice } from './formFields'

/**
 * What comes along with somebody who is chosen, such as his phone number. It goes with him when another name is typed, unless
 * somebody has entered something else there, and comes back with him.
 */
export function useCompanions(placeOf: (field: string) => object) {
  type Fields = [name: string, value: string][]
  const brought = ref<Fields>([])
  let gone: Fields = []
  useDraft('companions', brought, { isEntry: false })

  const valueOf = (name: string) => (placeOf(name) as Record<string, string>)[name]!
  const fill = (name: string, value: string) => { Object.assign(placeOf(name), { [name]: value }) }

  /** What stands in a stored record is of whoever stands there. */
  function begin({ id }: Choice, names: string[]): void {
    if (id) brought.value = names.map((name) => [name, valueOf(name)])
  }

  function takeAway(): void {
    gone = brought.value.filter(([name, value]) => value && valueOf(name) === value)
    for (const [name] of gone) fill(name, '')
  }

  /** Somebody else may bring less than the one before him. */
  function bring(fields: Record<string, string>): void {
    takeAway()
    brought.value = Object.entries(fields)
    gone = []
    for (const [name, value] of brought.value) fill(name, value)
  }

  /** To be called with each name that is typed: that of whoever was chosen has his id. */
  function follow({ id }: Choice): void {
    if (id) {
      for (const [name, value] of gone) if (!valueOf(name)) fill(name, value)
      gone = []
    } else if (gone.length === 0) {
      takeAway()
    }
  }

  return { begin, bring, follow }
}
