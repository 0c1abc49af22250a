import { onScopeDispose, ref, type Ref } from 'vue'
import { onReturn, useDraft } from '@/platform/navigation'
import { dayOf } from '@/platform/dates'

/** How often a form that stays open looks whether a new day has begun. */
const LOOK_EVERY = 30_000

/** The date of a new document: it is today's until somebody chooses another one, also where its form stays open over midnight. */
export function useToday(date: Ref<string>, write: () => string = () => dayOf(new Date())) {
  const isChosen = ref(false)
  useDraft('isDateChosen', isChosen, { isEntry: false })

  /** To be called before the document is saved. */
  function renew(): void {
    const isPast = date.value !== '' && dayOf(date.value) !== dayOf(new Date())
    if (isPast && !isChosen.value) date.value = write()
  }

  renew()
  onReturn(renew)
  const timer = setInterval(renew, LOOK_EVERY)
  onScopeDispose(() => clearInterval(timer))

  return { renew, choose: () => { isChosen.value = true } }
}
