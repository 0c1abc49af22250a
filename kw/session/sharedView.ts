import { beginSharedView, endSharedView, isSharedView } from '@/kw/api/session'
import { onShow, onUnload, useQuery } from '@/platform/navigation'

/**
 * For a screen that a link from outside may open. True when it belongs to a shared view: because the link brought a
 * `token`, or because a screen of such a view opened it. It then shows and offers nothing that comes from the reader's
 * own rights and settings.
 */
export function useSharedView(): boolean {
  const query = useQuery()
  const token = query.text('token')
  if (!token) return isSharedView()
  const begin = () => beginSharedView({ token, url: query.text('url') })
  begin()
  // Another link may have been opened above this one.
  onShow(begin)
  onUnload(endSharedView)
  return true
}
