import { expect, test } from 'vitest'
import { underProject } from './project'

const none = { id: '', name: '' }
const bridge = { id: 3, name: '大桥' }
const tunnel = { id: 4, name: '隧道' }
const several = { id: -1, name: '多个项目' }

test.each([
  ['another project', bridge, tunnel, [4, undefined, 7]],
  ['no project any more', bridge, none, ['', undefined, 7]],
  ['one on each line', bridge, several, ['', undefined, 7]],
  ['a first one', none, tunnel, [3, undefined, 7]],
  ['one for all in place of one on each', several, tunnel, [4, 4, 4]],
  ['none in place of one on each', several, none, ['', '', '']],
])('a document gets %s', (_name, former, project, expected) => {
  const lines = [3, undefined, 7].map((projectid) => ({ hpid: 1, msl: 1, projectid }))
  expect(underProject(lines, project, former).map(({ projectid }) => projectid)).toEqual(expected)
})
