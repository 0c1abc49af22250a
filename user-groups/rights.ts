import type { RightInfo } from '@/kw/api/userApi'

/** Rights that belong together. */
export interface RightGroup {
  name: string
  rights: RightInfo[]
}

/** Groups and rights keep the order of the server. */
export function groupRights(rights: readonly RightInfo[]): RightGroup[] {
  const groups = new Map<string, RightInfo[]>()
  for (const { rightname, isright, rightkey, rightindex, groupname } of rights) {
    const group = groups.get(groupname) ?? []
    groups.set(groupname, group)
    group.push({ rightname, isright, rightkey, rightindex, groupname })
  }
  return [...groups].map(([name, rights]) => ({ name, rights }))
}

/** What is given and what is not, each under a name of its own. */
export function rightParts(groups: readonly RightGroup[]): Record<string, boolean> {
  return Object.fromEntries(allRights(groups).map((right) => [partName(right), right.isright]))
}

export function takeRights(groups: readonly RightGroup[], parts: Record<string, unknown>): void {
  for (const right of allRights(groups)) right.isright = Boolean(parts[partName(right)])
}

export function rightName(groups: readonly RightGroup[], part: string): string | undefined {
  return allRights(groups).find((right) => partName(right) === part)?.rightname
}

export function grantedRights(groups: readonly RightGroup[]): RightInfo[] {
  return allRights(groups).filter(({ isright }) => isright)
}

function allRights(groups: readonly RightGroup[]): RightInfo[] {
  return groups.flatMap(({ rights }) => rights)
}

/** Servers need not give every right a key of its own. */
function partName({ groupname, rightname, rightkey, rightindex }: RightInfo): string {
  return JSON.stringify([groupname, rightname, rightkey, rightindex])
}
