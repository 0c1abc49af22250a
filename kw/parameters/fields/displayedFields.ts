import type { FormSettings } from '@/kw/api/generalApi'
import type { FieldDisplayRow } from '@/kw/api/types'
import { kinds } from '@/kw/documents/kinds'
import { type ColumnOf, formPages, type PageName } from '@/kw/forms/formPages'

/** What is set up: the fields of a document, those that a new item needs, or those that lists show with an item. */
export type PageType = Exclude<PageName, 'hp'> | 'hpMust' | 'hp'

export interface DisplayedField {
  /** Fixed fields have none. */
  column: string
  caption: string
  /** The company has added it, but not named it yet. */
  isUnnamed?: boolean
  isShown: boolean
  isRequired: boolean
  /** The server's own mark, which goes back as it came. */
  isEdit: boolean
}

interface DisplayPage {
  title: string
  form: PageName
  /** Fields that nobody can change here. */
  fixed: { shown?: string[], required?: string[] }
  /** Instead of all that the form has. */
  columns?: ColumnOf<'hp'>[]
}

const movement = { shown: ['单据日期', '单据编号'], required: ['仓库', '类型'] }
const order = { shown: ['单据日期', '订单号'] }

export const displayPages: Record<PageType, DisplayPage> = {
  rk: { title: kinds.rk.caption, form: 'rk', fixed: movement },
  ck: { title: kinds.ck.caption, form: 'ck', fixed: movement },
  db: {
    title: kinds.db.caption, form: 'db', fixed: { shown: ['单据日期', '单据编号'], required: ['调拨类型', '调出仓库', '调入仓库'] },
  },
  cg: { title: kinds.cg.caption, form: 'cg', fixed: order },
  xs: { title: kinds.xs.caption, form: 'xs', fixed: order },
  ly: { title: kinds.ly.caption, form: 'ly', fixed: order },
  cgxq: { title: kinds.cgxq.caption, form: 'cgxq', fixed: { shown: ['单据日期', '单号'] } },
  hpMust: { title: '货品必填项', form: 'hp', fixed: { required: ['货品名称'] } },
  hp: { title: '定制显示', form: 'hp', fixed: { shown: ['货品名称'] }, columns: ['hpbm', 'ggxh', 'lbs', 'hptm', 'sccs'] },
}

export function isPageType(text: string): text is PageType {
  return Object.hasOwn(displayPages, text)
}

/** Forms show the project whenever the company works with projects; it can only be required. */
const PROJECT = 'projectid'

/** Goods have room for so many beside their name. */
const MOST_SHOWN = 3

/** The fields of a page as the company has set them up. */
export function fieldsOf(pageType: PageType, settings: FormSettings, hasProjects: boolean): DisplayedField[] {
  const { form, fixed, columns } = displayPages[pageType]
  const page = formPages[form]
  const usualCaptions: Record<string, string> = { ...page.columns, ...page.ownColumns }
  const hidden: readonly string[] = [...'setUpElsewhere' in page ? page.setUpElsewhere : [], ...hasProjects ? [] : [PROJECT]]
  const stored = new Map(settings.clumndatas[page.displayKey]?.map((row) => [row.clumnname, row]))
  const captions = new Map(settings.customconf[page.captionList]?.map(({ ItemID, ItemV }) => [ItemID, ItemV ?? '']))

  /** Documents do not use a field that the company has given no caption; goods do. */
  function captionOf(usual: string): string {
    const caption = captions.get(usual) ?? usual
    return form === 'hp' ? caption || usual : caption
  }

  const fixedField = (isRequired: boolean) => (caption: string): DisplayedField =>
    ({ column: '', caption: captionOf(caption), isShown: true, isRequired, isEdit: false })

  const names = columns ? [...columns, ...Object.keys(page.ownColumns)] : Object.keys(usualCaptions)
  const changeable = names.filter((column) => !hidden.includes(column)).map((column): DisplayedField => {
    const row = stored.get(column)
    return {
      column,
      caption: captionOf(usualCaptions[column]!),
      isUnnamed: column in page.ownColumns && !captions.get(usualCaptions[column]!),
      isShown: row ? Boolean(row.isvisible) : column === PROJECT,
      isRequired: Boolean(row?.isrequired),
      isEdit: Boolean(row?.isedit),
    }
  })
  return [
    ...(fixed.shown ?? []).map(fixedField(false)),
    ...(fixed.required ?? []).map(fixedField(true)),
    ...changeable.filter(({ caption }) => caption),
  ]
}

export function isFixed({ column }: DisplayedField): boolean {
  return !column
}

/** Whether a tap can show and hide it. */
export function canHide({ column }: DisplayedField): boolean {
  return column !== '' && column !== PROJECT
}

/** What is hidden cannot be required: nobody could fill it in. */
export function toggleShown(field: DisplayedField, pageType: PageType): void {
  field.isShown = !field.isShown
  if (!field.isShown && pageType !== 'hp') field.isRequired = false
}

/** Whether lists of goods have room for what is shown, and for `more`. */
export function hasRoom(fields: DisplayedField[], more = 0): boolean {
  return fields.filter((field) => !isFixed(field) && field.isShown).length + more <= MOST_SHOWN
}

/** What can be decided about each field, by its column. */
export function choicesIn(fields: DisplayedField[]): Record<string, Pick<DisplayedField, 'isShown' | 'isRequired'>> {
  return Object.fromEntries(fields.filter((field) => !isFixed(field)).map(({ column, isShown, isRequired }) => (
    [column, { isShown, isRequired }]
  )))
}

/** The page as the server takes it. */
export function displayRows(pageType: PageType, fields: DisplayedField[]): FieldDisplayRow[] {
  const tablename = formPages[displayPages[pageType].form].displayKey
  return fields.filter((field) => !isFixed(field)).map(({ column, caption, isShown, isRequired, isEdit }) => (
    { caption, clumnname: column, isrequired: isRequired, isvisible: isShown, tablename, isedit: isEdit }
  ))
}
