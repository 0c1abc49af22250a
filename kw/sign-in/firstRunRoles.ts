import type { WeComPerson } from '@/platform/workPlatforms'

export type Role = 'administrators' | 'operators'
export type ChosenPeople = Record<Role, WeComPerson[]>

/** Not everybody has an id that is open to other apps. */
export function personId({ openUserId, id }: WeComPerson): string {
  return openUserId || id || ''
}

/** Puts people into a role. Who has one already, and the signed-in user, are left out. */
export function addPeople(chosen: ChosenPeople, role: Role, picked: WeComPerson[], ownId: string): ChosenPeople {
  const taken = new Set([ownId, ...[...chosen.administrators, ...chosen.operators].map(personId)])
  const added = picked.filter((person) => {
    const id = personId(person)
    if (!id || taken.has(id)) return false
    taken.add(id)
    return true
  })
  return { ...chosen, [role]: [...chosen[role], ...added] }
}

export function rolesBody({ administrators, operators }: ChosenPeople) {
  if (!administrators.length && !operators.length) return { isIgnore: true as const }
  return { systemIds: administrators.map(personId), basicIds: operators.map(personId) }
}
