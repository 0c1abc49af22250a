/*
 * Runs a project lookup against a real line entry, with the server call mocked, to show that the
 * line takes its project before the answer comes and that a late answer cannot undo a newer
 * choice.
 */
import { expect, test, vi } from 'vitest'
import { takeProject } from './lineLookups'
import { useLineEntry } from './useLineEntry'

/**
 * Hoisted because vi.mock runs before the imports, and its factory needs this function.
 */
const { getprojectmsl } = vi.hoisted(() => ({ getprojectmsl: vi.fn() }))
vi.mock('@/kw/api/generalApi', () => ({ getprojectmsl }))

test('a line is for its project at once; one that was left again does not come back with a late answer', async () => {
  const entry = useLineEntry()
  entry.start({ hpid: 1, msl: 2 }, entry.rule.value)
  getprojectmsl.mockResolvedValue({ data: { resData: [{ projectid: '7', name: '改造', msl: 4 }] } })
  const taken = takeProject(entry, { ckid: 1, hpid: 1 }, '7')
  expect(entry.result()).toMatchObject({ projectid: 7 })
  await taken
  expect(entry.line.value).toMatchObject({ projectid: 7, projectName: '改造', projectMsl: 4 })

  // The line has project 7 already, so this only asks again; 8 is chosen before the answer
  // arrives, and the answer for 7 is dropped.
  const late = takeProject(entry, { ckid: 1, hpid: 1 }, 7)
  entry.change({ projectid: 8, projectName: '新建', projectMsl: '' })
  await late
  expect(entry.line.value).toMatchObject({ projectid: 8, projectName: '新建' })
})
