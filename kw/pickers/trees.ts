/*
 * Describes for each kind of tree its titles, the picker answer it gives, and how its nodes are
 * loaded and edited. Screens can thus treat all trees alike, while differences in parameter names
 * and codes between the server calls stay in the table. A kind without an editor can be chosen
 * from but not changed.
 */
import {
  addDep, addHplb, addprojecttype, bindprojecttype, delprojecttype, depDel_1_0, DepUpdate, getDep, getHplx, hplbDel_1_0,
  HplbUpdate, type TreeLevel, type TreeNode, updateproject,
} from '@/kw/api/generalApi'
import { dwlx } from '@/kw/api/partnerApi'
import type { HttpReply } from '@/kw/api/types'
import type { TreeName } from '@/kw/components/pick'

export interface TreeEditor {
  /** Without a parent the node stands at the top. */
  add: (name: string, parent?: number) => Promise<HttpReply>
  rename: (id: number, name: string) => Promise<HttpReply>
  remove: (id: number) => Promise<HttpReply>
}

interface Tree {
  title: string
  /** What a node is called in titles and messages. */
  noun: string
  /**
   * Has to be "get" followed by the tree's key in `trees`, since `pickTreeNode` builds the name it
   * waits for that way: `dep` gives `getdep`.
   */
  answer: 'getdep' | 'gethplx' | 'getdwlx' | 'getxmlxdy'
  /**
   * Fetches one level at a time; without a parent, undefined is handed on as the id.
   */
  load: (parent?: number) => Promise<HttpReply<TreeLevel>>
  /** Partner types are only chosen. */
  editor?: TreeEditor
}

export const trees: Record<TreeName, Tree> = {
  dep: {
    title: '部门列表',
    noun: '部门',
    answer: 'getdep',
    load: (depid) => getDep({ depid }),
    editor: {
      // A parent of 7 sends `addtype` 1 and `pid` 7; without one both are 0. Departments take
      // their name in `hplbtext` too.
      add: (hplbtext, pid) => addDep({ addtype: pid ? 1 : 0, hplbtext, pid: pid ?? 0 }),
      rename: (depid, depname) => DepUpdate({ depid, depname }),
      // The call takes a list of ids, so the single one is wrapped.
      remove: (id) => depDel_1_0({ ids: [id] }),
    },
  },
  hplx: {
    title: '货品类型列表',
    noun: '货品类型',
    answer: 'gethplx',
    load: (id) => getHplx({ id, isShowNoAllocate: true }),
    editor: {
      add: (hplbtext, pid) => addHplb({ addtype: pid ? 1 : 0, hplbtext, pid: pid ?? 0 }),
      rename: (hplbid, hplbname) => HplbUpdate({ hplbid, hplbname }),
      remove: (id) => hplbDel_1_0({ ids: [id] }),
    },
  },
  dwlx: {
    title: '单位类型列表',
    noun: '单位类型',
    answer: 'getdwlx',
    load: (id) => dwlx({ id }),
  },
  xmlxdy: {
    title: '项目类型列表',
    noun: '项目类型',
    answer: 'getxmlxdy',
    load: (pid) => bindprojecttype({ pid }),
    editor: {
      // The codes are one higher than in the other trees: 1 at the top, 2 below a parent.
      add: (projectTypeName, pid) => addprojecttype({ projectType: pid ? 2 : 1, projectTypeName, pid: pid ?? 0 }),
      rename: (projectId, projectName) => updateproject({ projectId, projectName }),
      remove: (id) => delprojecttype({ ids: [id] }),
    },
  },
}

/**
 * Narrows a plain text, so that it can be used as a key of `trees`.
 */
export function isTreeName(text: string): text is TreeName {
  return text in trees
}

/**
 * The flag comes in either of two spellings, and only the number 1 counts; a node with neither has
 * no children.
 */
export function hasChildren({ isnext, isNext }: TreeNode): boolean {
  return isnext === 1 || isNext === 1
}
