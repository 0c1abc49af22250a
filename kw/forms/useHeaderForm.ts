import { computed, nextTick, reactive, type Ref, ref, watchEffect } from 'vue'
import { insistOnAnswer } from '@/kw/api/insistOnAnswer'
import { useAttempt } from '@/kw/components/useAttempt'
import { tell } from '@/kw/locale/dialogs'
import { showToast } from '@/platform/feedback'
import { keepDraftsOnce } from '@/platform/navigation'
import { type CustomCaption, isEmpty } from './customFields'
import type { FieldDisplay } from './formFields'
import { type ColumnOf, formPages, type PageName } from './formPages'
import { type HeaderField, type HeaderRecord, isMissing, type Missing, missingIn, objectionTo, rowsOf, textOf } from './headerFields'
import { useFormFields } from './useFormFields'
import { useToday } from './useToday'

interface HeaderTable<Header, Page extends PageName> {
  /** What the company sets up about this form, `formPages.ts` says. */
  page?: Page
  /** Fetches the fields that the company has added, where they are not simply those of the page. */
  customFields?: () => Promise<CustomCaption[]>
  /** The form's own fields from top to bottom; asked again whenever something that it reads has changed. */
  fields: (display: FieldDisplay) => HeaderField<Header, ColumnOf<Page>>[]
  /** Fetches the record that is changed or copied. The form takes no input before. */
  loadRecord?: () => Promise<unknown>
  /** The date of a document that is not stored yet, a copy's too, and how today is written there. */
  today?: { field: string & keyof Header, write?: () => string }
  /** A required field can leave the choice to the lines of the document: what they lack of it, in words. */
  missingInLines?: Partial<Record<keyof Header, () => string | undefined>>
}

/** The header of a document while it is entered. `<HeaderFields :form="form" />` draws it. */
export function useHeaderForm<Header extends HeaderRecord, Page extends PageName = never>(
  header: Ref<Header>, table: HeaderTable<Header, Page>,
) {
  /** They stay while somebody empties them. */
  const used = reactive(new Set<string>())
  watchEffect(() => {
    for (const [key, value] of Object.entries(header.value.custom ?? {})) if (!isEmpty(value)) used.add(key)
  })
  const settings = useFormFields(table.page, table.customFields, used)
  const captions = table.page && formPages[table.page].columns
  const rows = computed(() => rowsOf(table.fields(settings.display.value), settings.display.value, captions))

  const isReady = ref(!table.loadRecord)
  const record = useAttempt(async () => {
    await table.loadRecord?.()
    isReady.value = true
  })
  if (!isReady.value) {
    keepDraftsOnce(() => isReady.value)
    void record.attempt()
  }

  /** Fetches what is not there yet. */
  async function load(): Promise<void> {
    await Promise.all([isReady.value || record.attempt(), settings.isLoaded.value || settings.load()])
  }

  const { today } = table
  const day = today && useToday(computed({
    get: () => String(header.value[today.field]),
    set: (date) => { Object.assign(header.value, { [today.field]: date }) },
  }), today.write)

  function enter(name: keyof Header, value: unknown): void {
    if (name === today?.field) day?.choose()
    Object.assign(header.value, { [name]: value })
  }

  async function choose(field: HeaderField<Header>): Promise<void> {
    const value = await field.choose?.(textOf(header.value, field))
    if (value !== undefined) enter(field.field, value)
  }

  function clear(field: HeaderField<Header>): void {
    const id = 'emptyId' in field ? field.emptyId : ''
    enter(field.field, typeof header.value[field.field] === 'object' ? { id, name: '' } : '')
  }

  /** True when the field has a value in the end; without one the user is led to the choice. */
  async function insistOn(name: HeaderField<Header>['field']): Promise<boolean> {
    const { field, whenMissing } = rows.value.find(({ field }) => field.field === name)!
    if (!textOf(header.value, field)) {
      await tell(invitationOf(field) ?? whenMissing)
      await choose(field)
    }
    return textOf(header.value, field) !== ''
  }

  /** The field that somebody has left out. */
  const marked = ref('')

  /** Brings a field into sight, each time anew, and marks it until it is filled. */
  async function mark(name: string): Promise<void> {
    marked.value = ''
    await nextTick()
    marked.value = name
  }

  function isMarked(name: string): boolean {
    if (marked.value !== name) return false
    const row = rows.value.find(({ field }) => field.field === name)
    const others: Record<string, unknown> = { ...header.value, ...header.value.custom }
    return row ? isMissing(header.value, row.field) : isEmpty(others[name])
  }

  let isObjecting = false

  /** Tells the first thing that is wrong with what was typed into these fields. */
  async function isSound(fields: HeaderField<Header>[]): Promise<boolean> {
    const objection = fields.map((field) => objectionTo(header.value, field)).find(Boolean)
    // The tap on the button that saves leaves the field, too.
    if (objection && !isObjecting) {
      isObjecting = true
      await tell(objection)
      isObjecting = false
    }
    return !objection
  }

  function missingInLines(): Missing<Header> | undefined {
    const required = rows.value.filter(({ field, isRequired }) => isRequired && !field.isLenient)
    return required.flatMap(({ field: { field: name } }) => {
      const message = table.missingInLines?.[name]?.()
      return message ? [{ name, message }] : []
    })[0]
  }

  /** Tells the user what is missing or wrong. */
  async function isComplete(): Promise<boolean> {
    day?.renew()
    if (!settings.isLoaded.value) await insistOnAnswer(settings.load())
    const missing = missingIn(header.value, rows.value, settings.custom.value) ?? missingInLines()
    if (!missing) return isSound(rows.value.map(({ field }) => field))
    const { name, message, field } = missing
    void mark(name)
    if (field && invitationOf(field)) await insistOn(field.field)
    else void showToast(message)
    return false
  }

  return {
    header,
    rows,
    display: settings.display,
    custom: settings.custom,
    /** The record is there, so the form takes input. */
    isReady,
    /** The company's settings are there, too: nothing will be added to what is shown. */
    isWhole: settings.isLoaded,
    hasFailed: computed(() => record.hasFailed.value || settings.hasFailed.value && !settings.isLoaded.value),
    refusal: computed(() => record.hasFailed.value ? record.refusal.value : settings.refusal.value),
    load,
    enter,
    choose,
    clear,
    insistOn,
    mark,
    isMarked,
    isSound,
    isComplete,
    openSettings: settings.openSettings,
    expectChanges: settings.expectChanges,
  }
}

function invitationOf<Header>(field: HeaderField<Header>): string | undefined {
  return field.control === 'choice' ? field.invitation : undefined
}

export type HeaderForm<Header extends HeaderRecord> = ReturnType<typeof useHeaderForm<Header>>
