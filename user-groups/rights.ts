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

/** What is given and what is not, each by its key. */
export function rightParts(groups: readonly RightGroup[]): Record<string, boolean> {
  return Object.fromEntries(groups.flatMap(({ rights }) => rights.map(({ rightkey, isright }) => [rightkey, isright])))
}

export function takeRights(groups: readonly RightGroup[], parts: Record<string, unknown>): void {
  for (const right of groups.flatMap(({ rights }) => rights)) right.isright = Boolean(parts[right.rightkey])
}

export function rightName(groups: readonly RightGroup[], key: string): string | undefined {
  return groups.flatMap(({ rights }) => rights).find(({ rightkey }) => rightkey === key)?.rightname
}

export function grantedRights(groups: readonly RightGroup[]): RightInfo[] {
  return groups.flatMap(({ rights }) => rights.filter(({ isright }) => isright))
}
