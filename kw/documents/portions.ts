import type { PageRequest } from '@/kw/components/usePagedList'

/** How many documents a list asks for at once, and a long document lines. */
export const PAGE_SIZE = 8

export function firstPage<Filter>(filter: Filter, pageSize = PAGE_SIZE): PageRequest<Filter> {
  return { page: 1, pageSize, filter }
}
