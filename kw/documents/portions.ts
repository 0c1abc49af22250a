import type { PageRequest } from '@/kw/components/usePagedList'

/** How many documents a list asks for at once, and a long document lines. */
export const PAGE_SIZE = 8

/** For documents whose lines arrive together. */
export const allLines = { pageindex: 1, pagesize: 10000 }

export function firstPage<Filter>(filter: Filter, pageSize = PAGE_SIZE): PageRequest<Filter> {
  return { page: 1, pageSize, filter }
}
