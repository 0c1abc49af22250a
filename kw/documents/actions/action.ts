import type { Component } from 'vue'
import type { CopyRequest } from './CopySheet.vue'
import type { AuditRequest } from './AuditDialog.vue'

/** Where somebody acts on a document: on its card or on its own screen. */
export type Place = 'list' | 'detail'

/** What an action finds where it runs. */
export interface Scene {
  /** True when the document was audited, whatever the verdict. */
  audit: (request: AuditRequest) => Promise<boolean>
  copy: (request: CopyRequest) => void
}

/** Something that can be done with a stored document. */
export interface Action<Doc> {
  caption: string
  icon: Component
  isOffered: (doc: Doc) => boolean
  /** The document does not wait for it, so it never stands out. */
  isIdle?: boolean
  /** Nothing is left of the document afterwards, so its screen closes. */
  isLast?: boolean
  /** The lines stay as they are. */
  keepsLines?: boolean
  /** One that the user may not take is offered all the same, behind the others; it then says so. */
  isAllowed?: () => boolean
  /** Does it, with all that it asks and says. True when the server has changed the document. */
  run: (doc: Doc, scene: Scene) => Promise<boolean> | void
}

/**
 * All that can be done with the documents of one kind, the most important first. A kind has one function that makes
 * it, for the cards of its list and for its detail alike; small differences hang on the `Place`.
 */
export type Actions<Doc> = Record<string, Action<Doc>>

export interface OfferedAction {
  value: string
  text: string
  icon: Component
  isIdle?: boolean
}

export function offeredActions<Doc>(actions: Actions<Doc>, doc: Doc): OfferedAction[] {
  const offered = Object.entries(actions).filter(([, { isOffered }]) => isOffered(doc))
  const refused = offered.filter(([, { isAllowed }]) => isAllowed?.() === false)
  return [...offered.filter((entry) => !refused.includes(entry)), ...refused]
    .map(([value, { caption, icon, isIdle }]) => ({ value, icon, text: caption, isIdle }))
}
