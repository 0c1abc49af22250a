import { may, setting } from '@/service/lookups'
import { ok, page } from '@/service/reply'
import { defineOperations } from './define'

/** Who may see and change the prices of a document, by the `djtype` of the question. */
const priceRights: Record<number, number> = { 1: 122, 2: 124, 3: 160, 4: 162, 5: 124 }

export const settingOperations = defineOperations({
  queryglobal({ world }) {
    const projects = { gid: '全局设置', itemID: '项目管理', itemV: world.features.isprojectmanagement ? '1' : '0', ord: 0 }
    return ok({ rows: [...world.settings, projects] })
  },

  configQuery: ({ world }) => ok({ rows: world.customFields }),

  queryConf: ({ world }) => ok({ rows: world.customFields }),

  optionvalues: ({ query, world }) =>
    ok(query.list<string>('keys').map((key) => ({ key, values: world.options[key] ?? [] }))),

  customconfshow({ body, world }) {
    const forms: unknown[] = Array.isArray(body) ? body : []
    return ok({ rows: world.fieldDisplay.filter(({ tablename }) => forms.includes(tablename)) })
  },

  djiswhowedit({ query, user, world }) {
    const type = query.number('djtype')
    const isdjshow = may(user, priceRights[type] ?? 122)
    const isAtCost = type === 2 && setting(world, '全局设置', '成本价出库') === '1'
    return ok({ isdjshow: isdjshow && !isAtCost, isdjedit: isdjshow && !isAtCost })
  },

  queryIotype: ({ query, world }) => page(world.ioTypes, query),
})
