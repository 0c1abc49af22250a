import type { PageRequest } from './usePagedList'

/** A page of a picker's rows that match the search text. */
export type PickerRequest = PageRequest<{ text: string }>
