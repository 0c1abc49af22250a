import { computed, type MaybeRefOrGetter, ref, type Ref } from 'vue'
import type { ApiReply, HttpReply } from '@/kw/api/types'
import { MESSAGE_MS } from '@/kw/components/recordActions'
import type { HeaderField } from '@/kw/forms/headerFields'
import { useChangedFields } from '@/kw/forms/useChangedFields'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { useSave } from '@/kw/saving/useSave'
import { showToast } from '@/platform/feedback'
import { useDraft } from '@/platform/navigation'

/** One record while it is entered: what its dialog or form shows, and what becomes of it. */
export interface Entry<Values extends object> {
  title: string
  /** What it begins with. */
  values: Values
  /** Fetches what else it begins with, and what its fields need. There is no input before. */
  load?: () => Promise<Partial<Values>>
  fields: (values: Values) => HeaderField<Values, never>[]
  send: (values: Values) => Promise<unknown>
  /** Said when it is stored; without it, the server's own words are. */
  done?: string
  /** Goes on behind the screens. */
  storePictures?: (values: Values, reply: Partial<ApiReply>) => Promise<unknown>
  /** Sent twice, there would be two. */
  isNew: boolean
  /**
   * Reads a stored record once more before it is changed: others may have changed it, too. Nothing where it is gone; what it
   * leaves out stays as it was entered.
   */
  reread?: (entered: Values) => Promise<Partial<Values> | undefined>
}

interface Place {
  /** Closes the dialog or form. */
  leave: () => void
  /** Shows the records that are stored. */
  lookUp: () => void
  /** What has been entered outlives the page. */
  isKept?: boolean
  /** What becomes of a record whose answer was lost, the list below a dialog shows. A form of its own names what it enters. */
  kind?: MaybeRefOrGetter<string>
}

export function useEntry<Values extends object>(entry: Entry<Values>, { leave, lookUp, isKept, kind }: Place) {
  const values = ref({ ...entry.values }) as Ref<Values>
  const kept = withoutPasswords(values, entry)
  const isRecalled = isKept && useDraft('record', kept)
  const form = useHeaderForm(values, { fields: () => entry.fields(values.value), loadRecord: entry.load && load })
  const { reread } = entry
  const others = reread && useChangedFields(kept, {
    async read() {
      const stored = await reread(values.value)
      return { ...kept.value, ...stored }
    },
    form: () => form,
  })
  if (!entry.load) begin()

  async function load(): Promise<void> {
    const stored = await entry.load!()
    if (!isRecalled) Object.assign(values.value, stored)
    begin()
  }

  /** What has been recalled was read before. */
  function begin(): void {
    if (!isRecalled) others?.begin()
  }

  const { saving, save, isUnanswered } = useSave({
    isComplete: form.isComplete,
    merge: others?.merge,
    send: () => entry.send(values.value),
    storePictures: entry.storePictures && ((reply) => entry.storePictures!(values.value, dataOf(reply))),
    lookUp: entry.isNew ? lookUp : undefined,
    kind,
    goOn: async (reply) => {
      if (entry.done) await showToast(t(entry.done), MESSAGE_MS)
      else await tell(dataOf(reply).msg || dataOf(reply).errorMsg || '保存成功')
      leave()
    },
  })
  return { values, form, saving, save, isUnanswered }
}

/** What may lie on the device. Fields of passwords are named also while they are hidden. */
function withoutPasswords<Values extends object>(values: Ref<Values>, { fields }: Entry<Values>) {
  return computed({
    get: () => {
      const passwords: string[] = fields(values.value).filter(({ control }) => control === 'password').map(({ field }) => field)
      return Object.fromEntries(Object.entries(values.value).filter(([name]) => !passwords.includes(name)))
    },
    set: (kept) => { Object.assign(values.value, kept) },
  })
}

function dataOf(reply: unknown): Partial<ApiReply> {
  return (reply as Partial<HttpReply>).data ?? {}
}
