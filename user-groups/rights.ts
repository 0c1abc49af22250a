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

export function grantedRights(groups: readonly RightGroup[]): RightInfo[] {
  return groups.flatMap(({ rights }) => rights.filter(({ isright }) => isright))
}
