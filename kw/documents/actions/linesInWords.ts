/**
 * What people enter in lines, under all names that servers have for it, the company's own fields with it. Stock and pictures of the
 * goods change by themselves.
 */
const ENTERED = /^(hpid|hpmc|msl|sl|dj|zj|taxrate|taxdj|taxzj|batchcode|serialnos|kws|inkws|outkws|projectid|notes?|bz|res[fd]?\d)$/i

/** Two readings show the same when this is the same. Some servers give pictures a new address each time. */
export function factsInWords(facts: unknown): string {
  return JSON.stringify(facts, (name, fact) => /^(pictures?|thumbnail)$/.test(name) ? undefined : fact)
}

/** Two readings of a document are the same when their lines say the same. */
export function linesInWords(lines: readonly object[]): string {
  return JSON.stringify(lines.map((line) => Object.entries(line).filter(([name]) => ENTERED.test(name))))
}
