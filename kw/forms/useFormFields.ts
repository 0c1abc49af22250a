import { computed, shallowRef } from 'vue'
import { customconfshow } from '@/kw/api/generalApi'
import { type CustomCaption, loadOptions } from './customFields'
import { type CustomField, type Demand, FieldDisplay, type FormPage, missingField } from './formFields'

/**
 * The fields of a form as the company has set them up: which of the form's own are shown and required, and which ones
 * the company has added. Load them whenever the form is shown, because the settings can be changed from there; what
 * the user has typed lives in the form's record and is not touched.
 */
export function useFormFields(page: FormPage, loadCaptions: () => Promise<CustomCaption[]>) {
  const display = shallowRef(new FieldDisplay())
  const captions = shallowRef<CustomCaption[]>([])
  const options = shallowRef(new Map<string, string[]>())

  const custom = computed(() => captions.value.map(({ key, caption }): CustomField => ({
    key,
    caption,
    options: options.value.get(caption) ?? [],
    isVisible: display.value.shows(key),
    isRequired: display.value.isMarkedRequired(key),
  })))

  async function load(): Promise<void> {
    await Promise.all([loadDisplay(), loadCustomFields()])
  }

  async function loadDisplay(): Promise<void> {
    const { data } = await customconfshow([page])
    display.value = new FieldDisplay(data.resData.rows)
  }

  async function loadCustomFields(): Promise<void> {
    captions.value = await loadCaptions()
    options.value = await loadOptions(captions.value)
  }

  return {
    custom,
    load,
    shows: (column: string) => display.value.shows(column),
    requires: (column: string) => display.value.requires(column),
    missing: (demands: Demand[], record: object) =>
      missingField(display.value, demands, custom.value, record as Record<string, unknown>),
  }
}

export type FormFields = ReturnType<typeof useFormFields>
