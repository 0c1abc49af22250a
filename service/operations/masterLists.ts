/*
 * Maintains four lists that documents choose from: in and out types, warehouses, people and
 * projects. `keep` takes the description of a list and returns its add, update and remove
 * functions, so that rights, blank names, duplicates and deletion follow the same rules in all
 * four. The descriptions supply what differs: how a row is read from the request, what forbids
 * deleting it, and what else must change with its name. At the end these functions are bound to
 * the operation names, next to the queries and the option texts for a company's own fields.
 */
import { demands } from '@/service/demands'
import { byId, contains, insistOnRight, timestamp, treeNode } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { insist, ok, page } from '@/service/reply'
import type { IoType, Person, Project, User, Warehouse, World } from '@/service/world'
import { writeOffs } from '@/service/writeOffs'
import { defineOperations, type Handler } from './define'

/** The lists from which documents choose: types, warehouses, people and projects, as an administrator keeps them. */

interface MasterList<Row extends { id: number }> {
  /**
   * Has to return the live array of the world and not a copy, because adding pushes into it and
   * removing splices it.
   */
  rows: (world: World) => Row[]
  /** What one of them is called. */
  noun: string
  nameKey: keyof Row & string
  /**
   * `stored` is given only when an existing row is changed. It lets a list keep values that the
   * request has no say in, such as whether a type is a default one.
   */
  read: (query: Parameters, context: { user: User, world: World, stored?: Row }) => Omit<Row, 'id'>
  /** Why one cannot be deleted. */
  use: (world: World, row: Row) => string | false | undefined
  /** Others may know it by its name. */
  renamed?: (world: World, row: Row, name: string) => void
}

function keep<Row extends { id: number }>({ rows, noun, nameKey, read, use, renamed }: MasterList<Row>) {
  const nameOf = (row: Omit<Row, 'id'>) => String(row[nameKey as keyof typeof row])

  // Shared by add and update: checks the right, reads the entry and makes sure of its name.
  // Nothing is stored here, so a refusal leaves the list unchanged.
  function checked(query: Parameters, context: { user: User, world: World, stored?: Row }): Omit<Row, 'id'> {
    insistOnRight(context.user, 1)
    const entry = read(query, context)
    insist(nameOf(entry).trim(), `${noun}名称不能为空`)
    // The row being changed is left out by identity; otherwise saving it under its present name
    // would count as a duplicate of itself.
    const isTaken = rows(context.world).some((row) => row !== context.stored && nameOf(row) === nameOf(entry))
    insist(!isTaken, `${noun}【${nameOf(entry)}】已存在`)
    return entry
  }

  const add: Handler = ({ query, user, world }) => {
    const id = world.nextId()
    rows(world).push({ ...checked(query, { user, world }), id } as Row)
    return ok({ id }, { msg: '添加成功' })
  }

  const update: Handler = ({ query, user, world }) => {
    const stored = byId(rows(world), query.number('id'))
    insist(stored, `${noun}已不存在`)
    const entry = checked(query, { user, world, stored })
    // Must come before the row is overwritten: `renamed` reads the former name from the stored row
    // to find what refers to it.
    if (nameOf(entry) !== nameOf(stored)) renamed?.(world, stored, nameOf(entry))
    Object.assign(stored, entry)
    return ok(null, { msg: '修改成功' })
  }

  function remove(ids: number[], { user, world }: { user: User, world: World }) {
    insistOnRight(user, 1)
    const all = rows(world)
    // All chosen rows are checked before any is removed, so one that is in use keeps the others
    // too. Ids that match no row are passed over.
    for (const row of all.filter(({ id }) => ids.includes(id))) {
      const reason = use(world, row)
      insist(!reason, `${noun}【${nameOf(row)}】${reason}，不能删除`)
    }
    // Empties and refills the same array, so that whoever holds it sees the change. The rows to
    // keep are worked out before the splice begins.
    all.splice(0, all.length, ...all.filter(({ id }) => !ids.includes(id)))
    return ok(null, { msg: '删除成功' })
  }

  return { add, update, remove }
}

const types = keep<IoType>({
  rows: ({ ioTypes }) => ioTypes,
  noun: '类型',
  nameKey: 'name',
  // A default type keeps its name whatever the request sends, while its other fields can be
  // changed. A direction other than 2 is read as incoming.
  read: (query, { stored }) => ({
    name: stored?.isDefault ? stored.name : query.text('name'),
    dirc: query.number('dirc') === 2 ? '出库' : '入库',
    dhPrev: query.text('preix'),
    describle: query.text('description'),
    isDefault: stored?.isDefault ?? false,
    isshow: query.flag('isshow'),
    isHpLb: query.flag('isHpLb'),
    isLyManagement: query.flag('isLyManagement'),
  }),
  // `&&` binds tighter than `||`: a default type gives the first reason, any other the second if a
  // document uses it, and otherwise false, which allows deletion.
  use: ({ stockDocuments }, { name, isDefault }) =>
    isDefault && '是系统类型' || stockDocuments.some(({ actType }) => actType === name) && '已有单据',
  // Documents and warehouses refer to a type by its name and not by its id, so a new name has to
  // be written into each of them or the link would be lost.
  renamed({ stockDocuments, warehouses }, { name: former }, name) {
    for (const document of stockDocuments) if (document.actType === former) document.actType = name
    for (const warehouse of warehouses) {
      if (warehouse.inact === former) warehouse.inact = name
      if (warehouse.outact === former) warehouse.outact = name
    }
  },
})

const warehouses = keep<Warehouse>({
  rows: (world) => world.warehouses,
  noun: '仓库',
  nameKey: 'ckName',
  read: (query, { stored }) => ({
    ckName: query.text('ckName'), userName: query.text('userName'), phone: query.text('phone'),
    inact: query.text('inact'), outact: query.text('outact'), bz: query.text('bz'), stopped: stored?.stopped ?? false,
  }),
  // A negative balance blocks deletion as much as a positive one. With all balances at zero, a
  // document that names the warehouse still does.
  use: (world, { id }) =>
    world.ledger.balances({ ckid: id }).some(({ msl }) => msl !== 0) && '还有库存'
    || isNamed(world, id) && '已有单据',
})

/** Whatever comes from a warehouse or goes there needs it, also to be taken back. */
function isNamed(world: World, id: number): boolean {
  const { stockDocuments, stockCounts, orders, transfers } = world
  return [...stockDocuments, ...stockCounts, ...orders, ...demands(world), ...writeOffs(world)].some(({ ckid }) => ckid === id)
    || transfers.some(({ outckid, inckid }) => outckid === id || inckid === id)
}

const people = keep<Person>({
  rows: (world) => world.people,
  noun: '员工',
  nameKey: 'name',
  read: (query) => ({
    name: query.text('name'), sex: query.text('sex') === '女' ? '女' : '男', phone: query.text('phone'), duty: query.text('duty'),
    dep: query.text('dep'), address: query.text('address'),
  }),
  use: () => undefined,
})

const projects = keep<Project>({
  rows: (world) => world.projects,
  noun: '项目',
  nameKey: 'name',
  // A project type that is not in the tree is stored as 0. The time of change is set on adding as
  // well as on each update.
  read: (query, { world }) => ({
    name: query.text('name'), code: query.text('code'), contact: query.text('contact'), principal: query.text('principal'),
    note: query.text('note'), isStart: query.flag('isStart'),
    projectTypeId: treeNode(world, 'xmlxdy', query.number('projectTypeId'))?.id ?? 0,
    modifyBy: query.text('modifyBy'), modifyTime: timestamp(world),
  }),
  // A project can be named by the head of a document or by a single line, so both are searched.
  use: ({ stockDocuments, orders }, { id }) =>
    [...stockDocuments, ...orders].some(({ projectid, lines }) =>
      projectid === id || lines.some((line) => line.projectid === id)) && '已有单据',
})

const found: Handler = ({ query, world }) =>
  page(world.people.filter(({ name }) => contains(query.text('name'), name)), query)

export const masterListOperations = defineOperations({
  getInOutType: ({ query, world }) => page(world.ioTypes, query),
  addIotype: types.add,
  updateIotype: types.update,
  delIotype: ({ query, ...context }) => types.remove(query.ids('ids'), context),

  addCK: warehouses.add,
  updateCK: warehouses.update,
  deleteCK: ({ query, ...context }) => warehouses.remove(query.ids('ids'), context),

  getYG: found,
  queryEmployee: found,
  addEmployee: people.add,
  updateEmployee: people.update,
  delEmployee: ({ query, ...context }) => people.remove(query.ids('ids'), context),

  addproject: projects.add,
  editproject: projects.update,
  // The ids come as an array in the body here, not in the query as for the other lists. Any other
  // body counts as an empty choice and deletes nothing.
  delproject: ({ body, ...context }) => projects.remove((Array.isArray(body) ? body : []).map(Number), context),

  /** The texts that forms offer for one of the company's own fields, known by its caption. */
  optionsConf({ query, user, world }) {
    insistOnRight(user, 1)
    const key = query.text('key')
    insist(key, '参数有误')
    // The texts sent replace the whole former list of this caption; blank ones are dropped.
    world.options[key] = query.list<string>('values').filter((value) => value !== '')
    return ok()
  },
})
