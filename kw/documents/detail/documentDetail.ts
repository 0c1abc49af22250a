import type { Id, StoredPicture } from '@/kw/api/types'
import type { Tag } from '@/kw/components/tag'
import type { Actions } from '../actions/action'
import type { DocumentLines } from './documentLines'
import type { DocumentView } from './documentView'

/** What a record holds, line by line; what it does not have is left out. */
export interface Fact {
  caption: string
  value: unknown
  isUser?: boolean
  /** A figure that comes as text, to keep its decimal places. */
  isFigure?: boolean
  /** Where the value leads; `link` names it where the value itself does not. */
  open?: () => void
  link?: string
}

export interface Figure {
  caption: string
  value: string | number | null | undefined
  unit?: string
  /** Says what kind of figure it is: with tax, estimated. */
  mark?: string
  isBad?: boolean
  /** Below the lines: a tap on it does what one on their prices does. */
  switchesTax?: boolean
}

export interface HeaderFacts {
  number: string
  /** What the number is called. */
  caption?: string
  /** Goods come in or go out with it. */
  direction?: 'in' | 'out'
  tags?: (Tag | undefined)[]
  /** The two or three that matter. */
  figures: Figure[]
  /** Who entered it, and on which day; `verb` is what he did. */
  by?: string | null
  at?: string | null
  /** The time of the day counts, too. */
  isMoment?: boolean
  verb?: string
  rows: Fact[]
}

export interface LineFacts {
  name: string
  picture?: string | null
  /** Its small version. */
  thumbnail?: string | null
  tag?: Tag
  notes: (string | { text: string, open: () => void })[]
  /** The first one is large. */
  figures: Figure[]
  /** Where tax is on, a tap on them shows them with or without it. */
  prices?: Figure[]
}

/** Everything else about a line, for the sheet that a tap on it opens. */
export interface LineDetails {
  figures: Figure[]
  rows: Fact[]
}

/** The screen of one stored document: everything that differs from one kind to another. Make it in the setup. */
export interface DocumentDetail<Head extends object, Line extends object> {
  view: DocumentView
  load: () => Promise<{ head: Head, attachments: StoredPicture[] }>
  lines: DocumentLines<Line>
  header: (head: Head) => HeaderFacts
  line: (line: Line) => LineFacts
  /** Without it, the card of a line says all that there is, and a tap on it does nothing. */
  lineDetails?: (line: Line) => LineDetails
  /** The id of its goods leads on to them; nothing for goods that somebody has only described. */
  goods?: (line: Line) => { id: Id } | undefined
  /** Below the lines, beside their number. */
  totals: () => Figure[]
  actions: (head: Head) => Actions<Head>
  /** The document stays in sight after an action; else the screen closes. */
  staysOpen?: boolean
  /** The document as the owner of its pictures, for those who may change them. */
  pictureOwner?: (head: Head) => { type: 'rk' | 'ck' | 'db', mid: Id, mvdh?: string } | undefined
}
