import type { Id } from '@/kw/api/types'
import type { Kind } from '@/kw/documents/kinds'
import type { LocationStockRow } from '@/kw/pickers'
import { findLocation } from './entry/lineLookups'

interface PlacedLine {
  hpid: Id
  kws?: string
  kwArr?: LocationStockRow[]
}

/** Finds out what lies by now at the storage locations of these lines; each then gets its own out of what is given. */
export async function presentLocations(
  lines: readonly PlacedLine[], ckid: Id, kind: Kind,
): Promise<(line: PlacedLine) => LocationStockRow[]> {
  const keyOf = ({ hpid }: PlacedLine, name: string) => `${hpid} ${name}`
  const asked = new Map(lines.flatMap((line) => (
    locationsOf(line).map(({ name }) => [keyOf(line, name), { hpid: line.hpid, name }] as const)
  )))
  const stocks = new Map(await Promise.all([...asked].map(async ([key, { hpid, name }]) =>
    [key, (await findLocation({ ckid, hpid }, kind, name))?.currNum ?? 0] as const)))
  // Lines may have changed meanwhile.
  return (line) => locationsOf(line).map((location) => (
    { ...location, currNum: stocks.get(keyOf(line, location.name)) ?? location.currNum }
  ))
}

/** A stored line has one, and knows no more than its name. */
function locationsOf({ kws, kwArr }: PlacedLine): LocationStockRow[] {
  if (kwArr?.length) return kwArr
  return kws ? [{ name: kws, currNum: 0 }] : []
}
