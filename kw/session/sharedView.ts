import { beginSharedView, readSharedView } from '@/kw/api/sharedView'
import { type Query, useQuery } from '@/platform/navigation'

/**
 * For a screen that a link from outside may open. True when it belongs to a shared view: because the link brought a
 * `token`, or because a screen of such a view opened it. It then shows and offers nothing that comes from the reader's
 * own rights and settings.
 */
export function useSharedView(): boolean {
  return isSharedView(useQuery())
}

/** The same for a screen with this query. */
export function isSharedView(query: Query): boolean {
  if (query.text('token')) beginSharedView(query)
  return readSharedView(query) !== undefined
}
