import type { HeaderRecord } from '@/kw/forms/headerFields'
import { captionOf, type Captions, fieldParts, takeFields } from '@/kw/forms/useChangedFields'
import { type Attachments, withOthersAttachments } from '@/kw/pictures'
import { inWords, type Parts } from '@/kw/saving/mergeParts'
import { useOthersChanges } from '@/kw/saving/useOthersChanges'
import { goodsKey } from '../chosenLines'
import type { DocumentLine } from '../documentLine'

interface Document extends Attachments {
  header: HeaderRecord
  lines: DocumentLine[]
}

const LINE = 'line '

/**
 * A stored document while somebody changes it, who may not be the only one: its form opens by `load`, and is saved with
 * `merge`. `make` gives a document with nothing in it yet, `read` fills one with what is stored.
 */
export function useChangedDocument<Changed extends Document>(
  document: Changed, { make, read, form }: {
    make: () => Changed
    read: (document: Changed) => Promise<unknown>
    form: () => Captions
  },
) {
  let stored = document
  const { begin, merge } = useOthersChanges({
    essence: (part) => part && typeof part === 'object' && 'hpid' in part ? enteredOf(part as DocumentLine) : part,
    renamed: renamedLines,
    entered: () => partsOf(document),
    async load() {
      stored = make()
      await read(stored)
      return partsOf(stored)
    },
    take(parts) {
      Object.assign(document, withOthersAttachments(document, stored))
      takeFields(document.header, parts)
      const storedLines = linesOf(partsOf(stored))
      document.lines = [...linesOf(parts)].map(([name, line]) => {
        const { hpd_id, record } = storedLines.get(name) ?? {}
        // One that somebody else has deleted, and the user wants to keep, is new; one that he has deleted and chosen again is not.
        return line.hpd_id || !hpd_id ? { ...line, hpd_id } : { ...line, hpd_id, record }
      })
    },
    nameOf(part, now) {
      const line = { ...partsOf(stored), ...partsOf(document) }[part]
      return part.startsWith(LINE) ? (line as DocumentLine).hpmc : captionOf(form(), part, now)
    },
  })

  async function load(): Promise<void> {
    await read(document)
    begin()
  }

  return { load, merge }
}

function partsOf({ header, lines }: Pick<Document, 'header' | 'lines'>): Parts {
  const newOnes = lines.filter(({ hpd_id }) => !hpd_id)
  /** New lines of one item are told apart by their order. */
  const nameOf = (line: DocumentLine) => `${goodsKey(line)} ${newOnes.filter((other) => goodsKey(other) === goodsKey(line)).indexOf(line)}`
  const named = lines.map((line) => [`${LINE}${line.hpd_id || nameOf(line)}`, line])
  return { ...fieldParts(header), ...Object.fromEntries(named) }
}

function linesOf(parts: Parts): Map<string, DocumentLine> {
  return new Map(Object.entries(parts).filter(([name]) => name.startsWith(LINE)) as [string, DocumentLine][])
}

/**
 * Servers may number all lines anew with each save. A line whose number has gone is then a new one of the same goods: the one that
 * says the same, if there is one.
 */
export function renamedLines(read: Parts, stored: Parts): Map<string, string> {
  const gone = [...linesOf(read)].filter(([name]) => !(name in stored))
  const names = new Map<string, string>()
  const pair = (isSame: (one: DocumentLine, other: DocumentLine) => boolean) => {
    for (const [name, line] of linesOf(stored)) {
      const former = gone.findIndex(([, other]) => isSame(line, other))
      if (name in read || [...names.values()].includes(name) || former < 0) continue
      names.set(gone.splice(former, 1)[0]![0], name)
    }
  }
  pair((one, other) => inWords(enteredOf(one)) === inWords(enteredOf(other)))
  pair((one, other) => goodsKey(one) === goodsKey(other))
  return names
}

/** All else is what the server tells about the goods, and changes with their stock. */
function enteredOf(line: DocumentLine) {
  const { hpid, msl, dj, zj, taxRate, taxdj, taxzj, kws, kwArr, batchcode, serialNos, projectid, bz, custom, substitute } = line
  return {
    hpid, msl, dj, zj, taxRate, taxdj, taxzj, kws, batchcode, serialNos, projectid, bz, custom, substitute: substitute?.hpid,
    locations: kwArr?.map(({ name, msls }) => [name, msls]),
  }
}
