import type { HeaderRecord } from '@/kw/forms/headerFields'
import type { Parts } from '@/kw/forms/mergeParts'
import { captionOf, type Captions, fieldParts, takeFields } from '@/kw/forms/useChangedFields'
import { useOthersChanges } from '@/kw/forms/useOthersChanges'
import { goodsKey } from '../chosenLines'
import type { DocumentLine } from '../documentLine'

interface Document {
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
    entered: () => partsOf(document),
    async load() {
      stored = make()
      await read(stored)
      return partsOf(stored)
    },
    take(parts) {
      takeFields(document.header, parts)
      document.lines = Object.keys(parts).filter((name) => name.startsWith(LINE)).map((name) => withStoredId(parts[name] as DocumentLine))
    },
    nameOf(part) {
      const line = { ...partsOf(stored), ...partsOf(document) }[part]
      return part.startsWith(LINE) ? (line as DocumentLine).hpmc : captionOf(form(), part)
    },
  })

  async function load(): Promise<void> {
    await read(document)
    begin()
  }

  /** A line that somebody else has deleted, and the user wants to keep, is a new one. */
  function withStoredId(line: DocumentLine): DocumentLine {
    return stored.lines.some(({ hpd_id }) => hpd_id === line.hpd_id) ? line : { ...line, hpd_id: undefined }
  }

  return { load, merge }
}

function partsOf({ header, lines }: Document): Parts {
  const named = lines.map((line, place) => [`${LINE}${line.hpd_id ?? `${goodsKey(line)} ${place}`}`, line])
  return { ...fieldParts(header), ...Object.fromEntries(named) }
}

/** All else is what the server tells about the goods, and changes with their stock. */
function enteredOf(line: DocumentLine) {
  const { hpid, msl, dj, zj, taxRate, taxdj, taxzj, kws, kwArr, batchcode, serialNos, projectid, bz, custom, substitute } = line
  return {
    hpid, msl, dj, zj, taxRate, taxdj, taxzj, kws, batchcode, serialNos, projectid, bz, custom, substitute: substitute?.hpid,
    locations: kwArr?.map(({ name, msls }) => [name, msls]),
  }
}
