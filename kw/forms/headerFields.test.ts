/*
 * Checks the two steps from field definitions to a complaint: `rowsOf` keeps the fields to be
 * shown and marks the required ones, and `missingIn` then searches those rows and the custom
 * fields. All cases share one display and one complete header.
 */
import { describe, expect, it } from 'vitest'
import { type CustomField, FieldDisplay } from './formFields'
import { type HeaderField, missingIn, rowsOf } from './headerFields'

interface Header {
  date: string
  department: { id: number, name: string }
  tel: string
  note: string
  custom: Record<string, string>
}

const fields: HeaderField<Header>[] = [
  { field: 'date', caption: '日期', control: 'date', isMain: true },
  { field: 'department', caption: '部门', column: 'depname', control: 'name', needsRecord: true, choose: async () => undefined },
  { field: 'tel', caption: '电话', column: 'tel', control: 'tel' },
  { field: 'note', caption: '备注', column: 'bz', control: 'text' },
]
const display = new FieldDisplay([
  { clumnname: 'depname', isvisible: true, isrequired: true },
  { clumnname: 'tel', isvisible: false, isrequired: true },
  { clumnname: 'bz', isvisible: 1, isrequired: 1 },
])
const hidden: CustomField = { key: 'res1', caption: '车牌号', options: [], isVisible: false, isRequired: true }
/**
 * Complete although `date` and `tel` are empty: nothing requires the date, and `tel` is hidden and
 * has no row. The '0' in res1 counts as entered.
 */
const full: Header = { date: '', department: { id: 4, name: 'IT' }, tel: '', note: 'x', custom: { res1: '0' } }

describe('the header of a form', () => {
  const rows = rowsOf(fields, display)

  it('shows what the company wants, and first what a document needs', () => {
    // The date is main by its definition, the other two because the display requires them.
    expect(rows.map(({ field, isMain }) => [field.field, isMain])).toEqual([['date', true], ['department', true], ['note', true]])
  })

  // Each case replaces some parts of the full header. A typed name with the id 0 is still missing,
  // because the department has `needsRecord`.
  it.each<[string, Partial<Header>, string | undefined]>([
    ['the first of several', { department: { id: 0, name: '' }, note: '' }, 'department'],
    ['a custom field, also a hidden one', { custom: {} }, 'res1'],
    ['a record behind a typed name', { department: { id: 0, name: '门口的客户' } }, 'department'],
    ['nothing that is hidden or optional', {}, undefined],
  ])('misses %s', (_, entered, missing) => {
    expect(missingIn({ ...full, ...entered }, rows, [hidden])?.name).toBe(missing)
  })
})
