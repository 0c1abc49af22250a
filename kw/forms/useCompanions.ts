import { ref } from 'vue'
import { useDraft } from '@/platform/navigation'
import type { Choice } from './formFields'

type Fields = Record<string, string>

/**
 * What comes along with somebody who is chosen, such as his phone number. It goes with him when another name is typed, unless
 * somebody has entered something else there, and comes back with him.
 */
export function useCompanions(placeOf: (field: string) => object) {
  const brought = ref<Fields>({})
  let gone: Fields = {}
  let isTypedOver = false
  /** Of whoever stands in a stored record, as long as nobody else was chosen. */
  let asked: Promise<Fields> | undefined
  useDraft('companions', brought, { isEntry: false })

  const valueOf = (name: string) => (placeOf(name) as Fields)[name]!
  const fill = (name: string, value: string) => { Object.assign(placeOf(name), { [name]: value }) }
  const isGone = () => Object.keys(gone).length > 0

  /** In a stored record, what equals the `own` data of whoever stands there has come from him. All else was entered. */
  async function begin(own: Promise<Fields>): Promise<void> {
    asked = own
    const fields = await own
    if (asked !== own) return
    brought.value = fields
    if (isTypedOver) takeAway()
  }

  function takeAway(): void {
    if (isGone()) return
    gone = Object.fromEntries(Object.entries(brought.value).filter(([name, value]) => value && valueOf(name) === value))
    for (const name in gone) fill(name, '')
  }

  /** Somebody else may bring less than the one before him. What is only `offered` leaves alone what somebody has entered. */
  function bring(fields: Fields, offered: Fields = {}): void {
    asked = undefined
    takeAway()
    const taken = Object.entries(offered).filter(([name]) => !valueOf(name))
    brought.value = { ...fields, ...Object.fromEntries(taken) }
    gone = {}
    isTypedOver = false
    for (const [name, value] of Object.entries(brought.value)) fill(name, value)
  }

  /** To be called with each name that is typed: that of whoever was chosen has his id. */
  function follow({ id }: Choice): void {
    isTypedOver = !id
    if (isTypedOver) return takeAway()
    for (const [name, value] of Object.entries(gone)) if (!valueOf(name)) fill(name, value)
    gone = {}
  }

  return { begin, bring, follow }
}
