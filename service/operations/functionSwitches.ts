/*
 * Shows the function switches as a tree of rows and writes back what the client returns. Reading
 * and saving both recurse through the children, and a save needs right 1.
 */
import { type FunctionSwitch, functionSwitches } from '@/service/functionSwitches'
import { insistOnRight } from '@/service/lookups'
import { insist, ok } from '@/service/reply'
import type { World } from '@/service/world'
import { defineOperations } from './define'

/** A switch as the client shows it and sends it back. */
interface Row {
  key: string
  value?: unknown
  childs?: Row[][]
}

export const functionSwitchOperations = defineOperations({
  queryfunctionasync: ({ world }) => ok({ rows: functionSwitches.map((entry) => rowOf(entry, world)) }),

  addfunctionasync({ query, user, world }) {
    insistOnRight(user, 1)
    for (const row of query.list<Row>('functions')) {
      const entry = find(row.key)
      insist(entry, '没有此功能')
      // A reason to stay counts just when a switch that is on gets turned off; in other cases the
      // check below passes.
      const reason = !row.value && entry.place?.read(world) ? entry.reasonToStay?.(world) : ''
      insist(!reason, reason!, '-100')
      save(entry, row, world)
    }
    return ok()
  },
})

function rowOf({ key, code, groupName, controlName, description, place, comBoxDatas, childs }: FunctionSwitch, world: World): object {
  return {
    groupName, key, code, controlName, description: description ?? '', value: place?.read(world) ?? null, comBoxDatas,
    childs: childs?.map((list) => list.map((child) => rowOf(child, world))) ?? [],
  }
}

/** Switches without a label only hold others, which are sent by themselves. */
function find(key: string): FunctionSwitch | undefined {
  // Children of a labelled switch can't be found here: they are saved through their parent.
  return functionSwitches
    .flatMap((entry) => (entry.controlName ? [entry] : entry.childs!.flat()))
    .find((entry) => entry.key === key)
}

/** The settings of a function that is off stay as they were. */
function save({ place, childs }: FunctionSwitch, { value, childs: sent }: Row, world: World): void {
  place?.write(world, value)
  if (!value) return
  childs?.forEach((list, index) => list.forEach((child) => {
    // A child is matched by the position of its list and then by key; one that was not sent keeps
    // its value.
    const row = sent?.[index]?.find(({ key }) => key === child.key)
    if (row) save(child, row, world)
  }))
}
