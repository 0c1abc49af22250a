import type { RecordAction } from '@/kw/components/recordActions'
import type { CopyRequest } from './CopySheet.vue'
import type { AuditRequest } from './AuditDialog.vue'

/** Where somebody acts on a document: on its card or on its own screen. */
export type Place = 'list' | 'detail'

/** A document where somebody sees it: colleagues may change it meanwhile. */
export interface ShownDocument<Doc> {
  key: unknown
  /** As it was read last; nothing when it has left the list. */
  current: () => Doc | undefined
  /** Remembers what the user sees of it: tells, later, whether that still stands there. What comes late is no change. */
  remember: () => () => boolean
  /** Reads it anew, in its place. */
  refresh: () => Promise<unknown>
  /** Leads from its card to all that there is of it. */
  openDetail?: () => void
}

/** What an action finds where it runs. */
export interface Scene<Doc = unknown> {
  /** True when the document was audited, whatever the verdict. */
  audit: (request: Pick<AuditRequest, 'send'>) => Promise<boolean>
  copy: (request: CopyRequest) => void
  /** The document as the server has it now, which the user then sees. */
  reread: () => Promise<{ document?: Doc, isAsSeen: boolean }>
  openDetail?: () => void
}

/** Something that can be done with a stored document. */
export interface Action<Doc> extends Omit<RecordAction<Doc>, 'run'> {
  run: (doc: Doc, scene: Scene<Doc>) => Promise<boolean> | void
}

/**
 * All that can be done with the documents of one kind, the most important first. A kind has one function that makes
 * it, for the cards of its list and for its detail alike; small differences hang on the `Place`.
 */
export type Actions<Doc> = Record<string, Action<Doc>>
