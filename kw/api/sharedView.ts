import { pageSession, type Query } from '@/platform/navigation'
import { settings } from './settings'

/** A document that a link shares is read with the link's own token, from the server that the link names. */
export interface SharedView {
  token: string
  url: string
}

/**
 * For a screen that a link from outside may open, or a shared document. When it belongs to a shared view, it shows and offers nothing
 * that comes from the reader's own rights and settings.
 */
export function isSharedView(query: Query): boolean {
  return query.value('session') !== undefined
}

/** The one to which this page belongs. */
export function readSharedView(): SharedView | undefined {
  const view = pageSession<SharedView>()
  return view && { ...view, url: mayBeShared(view.url) ? view.url : settings.baseUrl }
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
