import type { FormFields } from '@/kw/forms/useFormFields'
import { t } from '@/kw/locale'
import { type Direction, directions } from '@/kw/stock-documents/directions'
import { departmentCaption } from './documentCheck'
import type { DocumentHeader } from './documentHeader'

export interface HeaderRow {
  /** The column of the field display, or the row's own name where every company has it. */
  key: string
  caption: string
  value: string
}

interface Company {
  hasProjects: boolean
  /** Prices of a stock-in may be estimates. */
  hasEstimates: boolean
}

/** What nearly every document needs. The rest is folded up, unless the company insists on it. */
const FIRST = ['mvdt', 'warehouse', 'acttype', 'dwname']

export function headerRows(direction: Direction, header: DocumentHeader, fields: FormFields, company: Company) {
  const { partner, person } = directions[direction]
  const rows: (HeaderRow & { isShown?: boolean })[] = [
    { key: 'mvdt', caption: '单据日期', value: header.mvdt, isShown: true },
    { key: 'mvdh', caption: '单据编号', value: header.mvdh, isShown: true },
    { key: 'warehouse', caption: '仓库', value: header.warehouse.name, isShown: true },
    { key: 'acttype', caption: '类型', value: header.acttype, isShown: true },
    { key: 'depname', caption: departmentCaption(), value: header.department.name },
    { key: 'dwname', caption: partner, value: header.partner.name },
    { key: 'lyr', caption: person, value: header.jhr },
    { key: 'tel', caption: '联系电话', value: header.tel },
    { key: 'jbr', caption: '经办人', value: header.jbr },
    { key: 'projectid', caption: '归属项目', value: header.project.name, isShown: company.hasProjects },
    { key: 'isTempRk', caption: '是否暂估入库', value: '', isShown: company.hasEstimates },
    { key: 'bz', caption: '备注', value: header.bz },
  ]
  const shown = rows
    .filter(({ key, isShown }) => isShown ?? fields.shows(key))
    .map(({ key, caption, value }): HeaderRow => ({ key, caption: t(caption), value }))
  const custom = fields.custom.value
    .filter(({ isVisible }) => isVisible)
    .map(({ key, caption }): HeaderRow => ({ key, caption, value: header.custom[key] ?? '' }))

  // The number of a stored document says which one is being changed.
  const isFirst = ({ key }: HeaderRow) =>
    FIRST.includes(key) || fields.requires(key) || (key === 'mvdh' && Boolean(header.mid))
  const all = [...shown, ...custom]
  return { first: all.filter(isFirst), more: all.filter((row) => !isFirst(row)) }
}

/** Folded rows in one line: what has been entered, or what could be. */
export function rowsInWords(rows: HeaderRow[]): string {
  const values = rows.map(({ value }) => value).filter(Boolean)
  return values.length > 0 ? values.join(' · ') : rows.map(({ caption }) => caption).join('、')
}
