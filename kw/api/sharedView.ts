import { type Query, queryOnTop } from '@/platform/navigation'
import { settings } from './settings'

/** A document that a link shares is read with the link's own token, from the server that the link names. */
interface SharedView {
  token: string
  url: string
}

const opened = new WeakMap<Query, SharedView>()

/** For a screen that a link with a token has opened. */
export function beginSharedView(query: Query): void {
  const url = query.text('url')
  opened.set(query, { token: query.text('token'), url: mayBeShared(url) ? url : settings.baseUrl })
}

/** The view to which a screen belongs: it has begun it, or it was opened out of it. */
export function readSharedView(query = queryOnTop()): SharedView | undefined {
  return query && (opened.get(query) ?? query.value<SharedView>('sharedView'))
}

/** What a screen hands on to every one that it opens. A link that is opened above it gets nothing. */
export function handOnSharedView(query: Query): { sharedView?: SharedView } {
  return { sharedView: readSharedView(query) }
}

function mayBeShared(address: string): boolean {
  try {
    const { protocol, hostname } = new URL(address)
    const allowed = settings.sharedViewHosts
    return /^https?:$/.test(protocol)
      && (!allowed.length || allowed.some((host) => `.${hostname}`.endsWith(`.${host}`)))
  } catch {
    return false
  }
}
