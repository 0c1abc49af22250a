import { type Ref, watch } from 'vue'
import type { Choice } from '@/kw/forms/formFields'
import type { DocumentLine } from './documentLine'

/** Lets the lines of a document follow its project, whenever another one is chosen or none. */
export function followProject(lines: Ref<DocumentLine[]>, project: () => Choice): void {
  watch(project, (chosen, former) => { lines.value = underProject(lines.value, chosen, former) })
}

/**
 * The lines after their document has left its former project for another one. A project of its own is something that a line
 * only has where the document leaves the choice to its lines (-1), or where it came with one.
 */
export function underProject(lines: DocumentLine[], project: Choice, former: Choice): DocumentLine[] {
  const [id, left] = [Number(project.id), Number(former.id)]
  if (id === left || !left) return lines
  const followed = { projectid: id > 0 ? id : '', projectName: id > 0 ? project.name : '', projectMsl: '' } as const
  return lines.map((line) => left === -1 || Number(line.projectid) === left ? { ...line, ...followed } : line)
}
