/** How a list is sorted, by the names under which servers know it. */
export interface Sort<Field extends string> {
  sortfiled: Field
  /** Empty: the server's own order. */
  sortrule: '' | 'ascending' | 'descending'
}

/** The first tap on a column sorts it upwards, each further tap turns it round. */
export function sortBy<Field extends string>(field: Field, tapped?: Sort<Field>): Sort<Field> {
  const isTurned = field === tapped?.sortfiled && tapped.sortrule === 'ascending'
  return { sortfiled: field, sortrule: isTurned ? 'descending' : 'ascending' }
}
