import type { PageRequest } from '@/kw/components/usePagedList'

/** A page of a picker's rows that match the search text. */
export type PickerRequest = PageRequest<{ text: string }>
