/** Which field of an entry the kinds of option lists show; all others show `text`, or the entry itself. */
const LABEL_FIELDS: Record<string, string> = {
  rkcklx: 'name',
  bindproject: 'name',
  jldw: 'name',
  config: 'name',
  scrapreason: 'name',
  source: 'name',
  user: 'name',
  lrr: 'name',
  doccust: 'itemV',
  permissionGroup: 'groupName',
  order: 'text',
}

export function optionLabel(entry: unknown, kind = ''): string {
  const record = typeof entry === 'object' && entry !== null ? entry as Record<string, unknown> : {}
  const field = LABEL_FIELDS[kind]
  return String((field ? record[field] : record.text ?? (record === entry ? '' : entry)) ?? '')
}
