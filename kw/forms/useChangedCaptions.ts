/*
 * Adapts a list of field captions to useOthersChanges by turning it into parts keyed by `itemID`
 * and writing the agreed parts back into the same rows.
 */
import type { Ref } from 'vue'
import type { CustomFieldRow } from '@/kw/api/types'
import type { Parts } from '@/kw/saving/mergeParts'
import { useOthersChanges, withWords } from '@/kw/saving/useOthersChanges'

/** The captions of a company's own fields, while somebody changes them. */
export function useChangedCaptions(fields: Ref<CustomFieldRow[] | undefined>, read: () => Promise<CustomFieldRow[]>) {
  return useOthersChanges({
    entered: () => captionsIn(fields.value!),
    load: async () => captionsIn(await read()),
    // A row whose id is absent from the parts gets an empty caption, and a part without a row is
    // dropped.
    take: (captions) => fields.value!.forEach((field) => { field.itemV = String(captions[field.itemID] ?? '') }),
    nameOf: withWords,
  })
}

function captionsIn(fields: CustomFieldRow[]): Parts {
  return Object.fromEntries(fields.map(({ itemID, itemV }) => [itemID, itemV]))
}
