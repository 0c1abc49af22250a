import { computed, shallowRef } from 'vue'
import { configQuery } from '@/kw/api/goodsApi'
import { readSession } from '@/kw/api/session'
import { choose } from '@/kw/components/choose'
import { useAttempt } from '@/kw/components/useAttempt'
import { t } from '@/kw/locale'
import { onShow, usePath } from '@/platform/navigation'
import { captionsOf, type CustomCaption, type FieldOptions, loadOptions } from './customFields'
import type { SettingsPlace } from './documentSettings'
import { type CustomField, FieldDisplay } from './formFields'
import { formPages, type PageName, readDisplay } from './formPages'

interface Setup {
  display: FieldDisplay
  captions: CustomCaption[]
}

/**
 * As last heard, by session, screen and form: a form that is opened again stands there whole at once. Another screen may show
 * other fields of the same documents.
 */
const known = new Map<string, Setup>()

async function headerFieldsOf(page: PageName): Promise<CustomCaption[]> {
  return captionsOf((await configQuery()).data.resData.rows, formPages[page].header)
}

/**
 * The fields of a form as the company has set them up: which of the form's own are shown and required, and which ones
 * the company has added. They are fetched when the form opens, and again after a visit to their settings; what the user
 * has typed lives in the form's record and is not touched. A form without a `page` is the same for every company.
 * `used` are the keys of the company's own fields in which the record has something.
 */
export function useFormFields(page?: PageName, loadCaptions?: () => Promise<CustomCaption[]>, used?: ReadonlySet<string>) {
  const key = [readSession()?.token, usePath(), page].join(' ')
  const setup = shallowRef<Setup | undefined>(page ? known.get(key) : { display: new FieldDisplay(), captions: [] })
  const optionsOf = shallowRef<(caption: string) => FieldOptions>()
  let isDue = page !== undefined

  const display = computed(() => setup.value?.display ?? new FieldDisplay())
  /** Nobody knows what belongs into an empty field without a name, but a required one has to be filled in. */
  const captions = computed(() => (setup.value?.captions ?? [])
    .filter(({ key, isUnnamed }) => !isUnnamed || used?.has(key) || display.value.isMarkedRequired(key)))
  const custom = computed(() => captions.value.map(({ key, caption }): CustomField => ({
    key,
    caption,
    options: optionsOf.value?.(caption),
    isVisible: display.value.shows(key),
    isRequired: display.value.isMarkedRequired(key),
  })))

  const { hasFailed, refusal, attempt: load } = useAttempt(async () => {
    if (!page) return
    const [{ data }, captions] = await Promise.all([
      readDisplay(page), loadCaptions ? loadCaptions() : headerFieldsOf(page),
    ])
    setup.value = { display: new FieldDisplay(data.resData.rows), captions }
    known.set(key, setup.value)
    isDue = false
    void loadOptions(captions).then((found) => { optionsOf.value = found })
  })

  onShow(() => {
    if (isDue) void load()
  })

  /** Offers the settings of the form: their captions, and what opens them. */
  async function openSettings(places: SettingsPlace[]): Promise<void> {
    const place = await choose(places.map(([caption, open]) => ({ name: t(caption), open })))
    expectChanges()
    place?.open()
  }

  /** A screen is about to open that can change the settings: they are fetched again on return. */
  function expectChanges(): void {
    isDue = true
  }

  return {
    display,
    custom,
    load,
    openSettings,
    expectChanges,
    /** False until the company's settings are there: what is shown until then is not all. */
    isLoaded: computed(() => setup.value !== undefined),
    hasFailed,
    refusal,
  }
}
