/*
 * Builds the handlers for departments, goods types and the other trees from shared factories, each
 * bound to a tree and to the client's parameter names. A tree is a flat list in which `pid` names
 * the parent and 0 stands for the top. Each node also has an `index`, the path from the top in
 * padded steps, which `add` derives and `typesOf` compares with that of the user. Changes need
 * right 1, while `level` only reports whether the user has it.
 */
import { byId, insistOnRight, may } from '@/service/lookups'
import { insist, ok, type Reply } from '@/service/reply'
import type { TreeName, TreeNode, User, World } from '@/service/world'
import { defineOperations, type Handler } from './define'

/** One level of a tree: the children of the node that `parentKey` names, or the top. Of goods types, those that the user looks after. */
function level(tree: TreeName, parentKey: string, extra?: (mayEdit: boolean) => object): Handler {
  return ({ query, user, world }) => {
    const nodes = tree === 'hplx' ? typesOf(world, user) : world.trees[tree]
    const pid = Math.max(0, query.number(parentKey))
    // `isnext` tells the client whether a node can be opened. It looks only at nodes that the user
    // sees, so hidden children do not count.
    const rows = nodes.filter((node) => node.pid === pid).map((node) => ({
      ...node, isnext: nodes.some((child) => child.pid === node.id) ? 1 : 0,
    }))
    return ok({ rows, total: rows.length, ...extra?.(may(user, 1)) })
  }
}

/** With the way to them. */
function typesOf(world: World, { hplxindex = '' }: User): TreeNode[] {
  return world.trees.hplx.filter(({ index }) => index.startsWith(hplxindex) || hplxindex.startsWith(index))
}

function add(tree: TreeName, nameKey: string): Handler {
  return ({ query, user, world }) => {
    insistOnRight(user, 1)
    const nodes = world.trees[tree]
    const pid = query.number('pid')
    const name = checkedName(nodes, pid, query.text(nameKey))
    const parent = byId(nodes, pid)
    insist(!pid || parent, '上级节点不存在')
    // The closing dot leaves an empty last piece, so the node's own step is the last but one:
    // "0001.0003." yields 3.
    const places = nodes.filter((node) => node.pid === pid).map(({ index }) => Number(index.split('.').at(-2)))
    // One more than the highest sibling: after "0001.0003." comes "0001.0004.", and a first child
    // gets step 0001. Gaps left by deleted nodes in between are not filled.
    const index = `${parent?.index ?? ''}${String(Math.max(0, ...places) + 1).padStart(4, '0')}.`
    const id = world.nextId()
    nodes.push({ id, pid, name, index })
    return ok({ id }, { msg: '添加成功' })
  }
}

function rename(tree: TreeName, idKey: string, nameKey: string): Handler {
  return ({ query, user, world }) => {
    insistOnRight(user, 1)
    const nodes = world.trees[tree]
    const node = byId(nodes, query.number(idKey))
    insist(node, '节点不存在')
    const name = checkedName(nodes, node.pid, query.text(nameKey), node)
    // People refer to their department by name, so they must follow the change, and before
    // `node.name` is overwritten, as the old name finds them.
    if (tree === 'dep') for (const person of world.people) if (person.dep === node.name) person.dep = name
    node.name = name
    return ok(null, { msg: '修改成功' })
  }
}

function remove(tree: TreeName): Handler {
  return ({ query, user, world }): Reply => {
    insistOnRight(user, 1)
    const ids = query.ids('ids')
    const nodes = world.trees[tree]
    // Also refuses a parent that is sent together with its children; they have to go in an earlier
    // request.
    insist(!nodes.some(({ pid }) => ids.includes(pid)), '请先删除下级节点')
    insist(!nodes.some((node) => ids.includes(node.id) && isUsed(world, tree, node)), '该节点正在使用，不能删除')
    world.trees[tree] = nodes.filter(({ id }) => !ids.includes(id))
    return ok(null, { msg: '删除成功' })
  }
}

function checkedName(nodes: TreeNode[], pid: number, text: string, self?: TreeNode): string {
  const name = text.trim()
  insist(name, '名称不能为空')
  // Names need to differ only among siblings. `self` is left out, so that a node can be saved with
  // its name unchanged.
  insist(!nodes.some((node) => node !== self && node.pid === pid && node.name === name), '名称已存在')
  return name
}

/**
 * People hold a department by name, users by id; the other trees are referred to by id alone.
 */
function isUsed(world: World, tree: TreeName, { id, name }: TreeNode): boolean {
  switch (tree) {
    case 'dep': return world.people.some(({ dep }) => dep === name) || world.users.some(({ depid }) => depid === id)
    case 'hplx': return world.goods.some(({ lbid }) => lbid === id)
    case 'dwlx': return world.partners.some(({ dwTypeId }) => dwTypeId === id)
    case 'xmlxdy': return world.projects.some(({ projectTypeId }) => projectTypeId === id)
  }
}

export const treeOperations = defineOperations({
  depQuery: level('dep', 'depid'),
  addDep: add('dep', 'hplbtext'),
  DepUpdate: rename('dep', 'depid', 'depname'),
  depDel_1_0: remove('dep'),

  // "0" keeps the client from adding types.
  hplbQuery: level('hplx', 'id', (mayEdit) => ({ param: mayEdit ? '1' : '0' })),
  addHplb: add('hplx', 'hplbtext'),
  batchaddhplb: add('hplx', 'hplbtext'),
  HplbUpdate: rename('hplx', 'hplbid', 'hplbname'),
  hplbDel_1_0: remove('hplx'),

  dwlx: level('dwlx', 'id'),

  bindprojecttype: level('xmlxdy', 'pid'),
  addprojecttype: add('xmlxdy', 'projectTypeName'),
  updateproject: rename('xmlxdy', 'projectId', 'projectName'),
  delprojecttype: remove('xmlxdy'),
})
