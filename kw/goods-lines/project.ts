import { type Ref, watch } from 'vue'
import type { Id } from '@/kw/api/types'
import type { Choice } from '@/kw/forms/formFields'
import { t } from '@/kw/locale'
import type { DocumentLine } from './documentLine'
import { namesOf } from './namesOf'

/** A new line is for the project of its document, unless that leaves it to the lines. Its name comes with the sheet of the line. */
export function ofProject(line: DocumentLine, project: Id): DocumentLine {
  return Number(project) > 0 && !line.projectid ? { ...line, projectid: Number(project) } : line
}

/** Lets the lines of a document follow its project, whenever another one is chosen or none. */
export function followProject(lines: Ref<DocumentLine[]>, project: () => Choice): void {
  watch(project, (chosen, former) => { lines.value = underProject(lines.value, chosen, former) })
}

/**
 * The lines after their document has left its former project for another one. A project of its own is something that a line
 * only has where the document leaves the choice to its lines (-1), or where it came with one. Left to the lines, each has again
 * what it had when they chose last, or stays under the project that it has.
 */
export function underProject(lines: DocumentLine[], project: Choice, former: Choice): DocumentLine[] {
  const [id, left] = [Number(project.id), Number(former.id)]
  if (id === left) return lines
  if (id === -1) return lines.map((line) => underOwnProject(line, former))
  if (!left) return lines
  const followed = { projectid: id > 0 ? id : '', projectName: id > 0 ? project.name : '', projectMsl: '' } as const
  return lines.map((line) => {
    if (left !== -1) return Number(line.projectid) === left ? { ...line, ...followed } : line
    const { projectid, projectName, projectMsl } = line
    return { ...line, ...followed, ownProject: { projectid, projectName, projectMsl } }
  })
}

function underOwnProject({ ownProject, ...line }: DocumentLine, former: Choice): DocumentLine {
  if (ownProject) return { ...line, ...ownProject }
  const id = Number(former.id)
  return id && (Number(line.projectid) || id) === id ? { ...line, projectid: id, projectName: former.name } : line
}

/** Which goods still need a project where the document leaves the choice to its lines, in words. */
export function missingProjects(lines: DocumentLine[], { id }: Choice): string | undefined {
  const missing = Number(id) === -1 ? lines.filter(({ hpid, projectid }) => hpid && !projectid) : []
  return missing.length > 0 ? `${t('归属项目不能为空')}${t('：')}${namesOf(missing)}` : undefined
}
