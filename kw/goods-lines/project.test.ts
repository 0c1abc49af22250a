/*
 * Checks how the projects of lines change when their document changes its own, and which goods are
 * reported as lacking one. The order of changes matters, because `underProject` needs the former
 * project to tell which lines followed it.
 */
import { expect, test } from 'vitest'
import type { DocumentLine } from './documentLine'
import { missingProjects, underProject } from './project'

const none = { id: '', name: '' }
const bridge = { id: 3, name: '大桥' }
const tunnel = { id: 4, name: '隧道' }
/**
 * An id of -1 leaves the choice to the lines.
 */
const several = { id: -1, name: '多个项目' }

// The lines hold 3, nothing and 7. From 3 to 4 only the first follows; leaving -1 overwrites all
// three.
test.each([
  ['another project', bridge, tunnel, [4, undefined, 7]],
  ['no project any more', bridge, none, ['', undefined, 7]],
  ['one on each line', bridge, several, [3, 3, 7]],
  ['one on each line, and had none', none, several, [3, undefined, 7]],
  ['a first one', none, tunnel, [3, undefined, 7]],
  ['one for all in place of one on each', several, tunnel, [4, 4, 4]],
  ['none in place of one on each', several, none, ['', '', '']],
])('a document gets %s', (_name, former, project, expected) => {
  const lines = [3, undefined, 7].map((projectid) => ({ hpid: 1, msl: 1, projectid }))
  expect(underProject(lines, project, former).map(({ projectid }) => projectid)).toEqual(expected)
})

test('lines that chose their projects themselves have them again, whatever their document has taken for all meanwhile', () => {
  const lines = [3, undefined, 7].map((projectid) => ({ hpid: 1, msl: 1, projectid, projectName: `${projectid}`, projectMsl: 9 }))
  for (const detour of [[tunnel], [none], [tunnel, none], [none, tunnel], [tunnel, bridge]]) {
    // The first step away from -1 saves each line's choice in `ownProject`; the return restores
    // and removes it. `slice(1)` shifts the index, so `way[place]` is the former project.
    const way = [several, ...detour, several]
    const changed = way.slice(1).reduce<DocumentLine[]>((now, project, place) => underProject(now, project, way[place]!), lines)
    expect(changed).toEqual(lines)
  }
})

test('a line that was for the project of its document keeps it by name', () => {
  expect(underProject([{ hpid: 1, msl: 1, projectid: 3 }], several, bridge)).toMatchObject([{ projectid: 3, projectName: '大桥' }])
})

test('a document that leaves its project to the lines tells which of them have none', () => {
  // The last line has no project either, but its `hpid` of 0 keeps it out of the message.
  const lines = [{ hpid: 1, hpmc: '卷尺', msl: 1 }, { hpid: 2, hpmc: '胶带', msl: 1, projectid: 3 }, { hpid: 0, hpmc: '梯子', msl: 1 }]
  expect(missingProjects(lines, several)).toBe('归属项目不能为空：卷尺')
  expect(missingProjects(lines, bridge)).toBeUndefined()
  expect(missingProjects(lines.slice(1), several)).toBeUndefined()
})
