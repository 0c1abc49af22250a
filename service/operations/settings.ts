/*
 * Serves and changes what a company sets up: global settings, captions of custom fields, option
 * lists and the columns of its forms. The three handlers that write demand right 1, the others
 * only read. A caption is held in `customFields`, repeated in `fieldDisplay` and used as a key of
 * `options`, so `editConf` has to carry a change through all three.
 */
import { groupOfForm } from '@/service/data/settings'
import { insistOnRight, may, setting } from '@/service/lookups'
import { capitalised, insist, ok, page } from '@/service/reply'
import type { CustomField, FieldDisplay, Setting } from '@/service/world'
import { defineOperations } from './define'

/** Who may see and change the prices of a document, by the `djtype` of the question. */
const priceRights: Record<number, number> = { 1: 122, 2: 124, 3: 160, 4: 162, 5: 124 }

/** The names under which forms get the captions of one group. */
const captionLists = {
  hpconf: '自定义字段', rkckconf: '单据自定义字段', transmconf: '调拨单据自定义字段', cgconf: '采购订单自定义字段',
  saleconf: '销售订单自定义字段', lyconf: '领用申请自定义字段', purrequireconf: '采购需求自定义字段',
}

export const settingOperations = defineOperations({
  queryglobal({ world }) {
    // Project management is a feature of the company and not a stored setting, so its row is made
    // up for each answer and never enters `world.settings`.
    const projects = { gid: '全局设置', itemID: '项目管理', itemV: world.features.isprojectmanagement ? '1' : '0', ord: 0 }
    return ok({ rows: [...world.settings, projects] })
  },

  editglobal({ body, user, world }) {
    insistOnRight(user, 1)
    for (const row of rowsOf<Setting>(body)) {
      const known = world.settings.find(({ gid, itemID }) => gid === row.gid && itemID === row.itemID)
      // A known setting takes over only the value, as text; a missing one becomes empty.
      if (known) known.itemV = String(row.itemV ?? '')
      else world.settings.push(row)
    }
    return ok()
  },

  configQuery: ({ world }) => ok({ rows: world.customFields }),

  /** Captions of custom fields. The values to choose from go with them, and so does what forms and lists call the field. */
  editConf({ body, query, user, world }) {
    insistOnRight(user, 1)
    for (const { itemID, itemV } of rowsOf<CustomField>(body)) {
      const field = world.customFields.find((row) => row.gid === query.text('gid') && row.itemID === itemID)
      insist(field, `字段【${itemID}】不存在`)
      // The old caption is needed after the change, to find the options and columns that still go
      // by it.
      const before = field.itemV
      field.itemV = String(itemV ?? '').trim()
      // Renaming A to B makes the options of A available under B as the same list, and A keeps its
      // entry. If B already has options, they stay.
      if (world.options[before]) world.options[field.itemV] ??= world.options[before]
      for (const column of world.fieldDisplay) {
        // A column shows the caption, or the `itemID` while there is none. Both are handled here,
        // so clearing a caption puts the `itemID` back.
        const isSame = groupOfForm[column.tablename] === field.gid && column.caption === (before || itemID)
        if (isSame) column.caption = field.itemV || itemID
      }
    }
    return ok()
  },

  queryConf: ({ world }) => ok({ rows: world.customFields }),

  optionvalues: ({ query, world }) =>
    ok(query.list<string>('keys').map((key) => ({ key, values: world.options[key] ?? [] }))),

  customconfshow({ body, world }) {
    // The body is a plain list of form names; anything else yields no rows.
    const forms: unknown[] = Array.isArray(body) ? body : []
    return ok({ rows: world.fieldDisplay.filter(({ tablename }) => forms.includes(tablename)) })
  },

  /** All that a company sets up about its forms at once. */
  getappcustomclumn({ world }) {
    return capitalised(ok({
      clumndatas: Object.fromEntries(Object.keys(groupOfForm)
        .map((form) => [form, world.fieldDisplay.filter(({ tablename }) => tablename === form)])),
      customconf: Object.fromEntries(Object.entries(captionLists).map(([name, group]) => [
        name, world.customFields.filter(({ gid }) => gid === group).map(({ itemID, itemV }) => ({ ItemID: itemID, ItemV: itemV })),
      ])),
    }))
  },

  addappcustomclumn({ query, user, world }) {
    insistOnRight(user, 1)
    for (const row of query.list<FieldDisplay>('customclumns')) {
      insist(row.tablename in groupOfForm && row.clumnname && row.caption, '参数有误')
      // A column is known by its form and name together, and fields that the request leaves out
      // keep their values.
      const known = world.fieldDisplay.find(({ tablename, clumnname }) => tablename === row.tablename && clumnname === row.clumnname)
      if (known) Object.assign(known, row)
      else world.fieldDisplay.push(row)
    }
    return capitalised(ok())
  },

  djiswhowedit({ query, user, world }) {
    const type = query.number('djtype')
    const isdjshow = may(user, priceRights[type] ?? 122)
    // Selling out at cost price hides prices from everyone: with `djtype` 2 and the setting at 1,
    // even a user with right 124 gets false twice.
    const isAtCost = type === 2 && setting(world, '全局设置', '成本价出库') === '1'
    return ok({ isdjshow: isdjshow && !isAtCost, isdjedit: isdjshow && !isAtCost })
  },

  queryIotype: ({ query, world }) => page(world.ioTypes, query),
})

function rowsOf<Row>(body: unknown): Row[] {
  // Only the list itself is tested; the type of its rows is taken on trust.
  insist(Array.isArray(body), '参数有误')
  return body as Row[]
}
