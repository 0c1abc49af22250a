/*
 * Checks which message `missingField` gives for a form, from the field display, the demands and
 * the custom fields.
 */
import { describe, expect, it } from 'vitest'
import { type CustomField, type Demand, FieldDisplay, missingField } from './formFields'

describe('what is missing', () => {
  // Flags come as booleans or as 1, and both have to work. `tel` is required but hidden, so its
  // empty value is not missed.
  const display = new FieldDisplay([
    { clumnname: 'depname', isvisible: true, isrequired: true },
    { clumnname: 'tel', isvisible: false, isrequired: true },
    { clumnname: 'bz', isvisible: 1, isrequired: 1 },
  ])
  const hidden: CustomField = { key: 'res1', caption: '车牌号', options: [], isVisible: false, isRequired: true }

  // An entered 0 is a value, for a demand as well as for a custom field.
  it.each<[string, Demand[], object, string | undefined]>([
    ['the first of several', [['depname', '', 'A'], ['bz', '', 'B']], { res1: 'x' }, 'A'],
    ['nothing that is hidden or optional', [['tel', '', 'A'], ['jbr', '', 'B']], { res1: 'x' }, undefined],
    ['a custom field, also a hidden one', [['depname', 'IT', 'A']], {}, '请填写车牌号'],
    ['nothing where 0 was entered', [['depname', 0, 'A']], { res1: 0 }, undefined],
  ])('%s', (_, demands, record, message) => {
    expect(missingField(display, demands, [hidden], record as Record<string, unknown>)).toBe(message)
  })
})
