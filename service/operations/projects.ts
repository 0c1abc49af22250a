/*
 * Lists projects with their type and state, and tells how much stock is held for them. Names and
 * types come from the world's tables, while quantities are asked of the ledger for each request
 * and not stored with the project.
 */
import { byId, contains, isBelow, treeNode } from '@/service/lookups'
import { ok, page } from '@/service/reply'
import { defineOperations } from './define'

export const projectOperations = defineOperations({
  queryproject({ query, world }) {
    const type = treeNode(world, 'xmlxdy', query.number('projectTypeId'))
    const rows = world.projects
      .filter(({ isStart }) => !query.has('startsatus') || isStart === query.flag('startsatus'))
      .filter(({ name, code }) => contains(query.text('complexname'), name, code))
      .filter(({ projectTypeId }) => isBelow(world, 'xmlxdy', projectTypeId, type?.index ?? ''))
      .map((project) => {
        const { name = '', index = '' } = treeNode(world, 'xmlxdy', project.projectTypeId) ?? {}
        return {
          ...project, projectTypeName: name, projectTypeIndex: index, statusName: project.isStart ? '已启动' : '已停止',
        }
      })
    return page(rows, query)
  },

  bindproject: ({ world }) =>
    ok({ rows: world.projects.filter(({ isStart }) => isStart).map(({ id, name }) => ({ name, value: id })) }),

  /** Projects that hold stock of one item. */
  queryprojectmsl({ query, world }) {
    // Stock of this item, keyed by project. A project missing from the map counts as 0 and is
    // dropped below, together with negative quantities.
    const stock = world.ledger.stockBy('projectid', { hpid: query.number('hpid') })
    const rows = world.projects
      .map((project) => ({ ...project, msl: stock.get(project.id) ?? 0 }))
      .filter(({ msl }) => msl > 0)
    return page(rows, query)
  },

  getprojectmsl({ query, world }) {
    const ckid = query.number('ckid')
    return ok(query.list<{ hpid: number; projectid: number }>('projectInfos').map((info) => {
      const hpid = Number(info.hpid)
      const projectid = Number(info.projectid)
      // Without a ckid the key is left out of the query altogether, because ckid 0 would ask for a
      // warehouse of that number. Each requested pair gets a row, even when its project is
      // unknown.
      const msl = world.ledger.stockOf(ckid ? { hpid, projectid, ckid } : { hpid, projectid })
      return { hpid, projectid, name: byId(world.projects, projectid)?.name ?? '', msl }
    }))
  },

  getPeople: ({ query, world }) => page(world.people, query),

  employeeQuery: ({ query, world }) => page(world.people, query),
})
