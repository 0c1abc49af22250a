import { byId, contains, treeNode } from '@/service/lookups'
import { page } from '@/service/reply'
import type { Partner, World } from '@/service/world'
import { defineOperations } from './define'

/** A partner as lists, pickers and forms get it. */
export function partnerRow(world: World, partner: Partner) {
  const type = treeNode(world, 'dwlx', partner.dwTypeId)
  return { ...partner, contacts: undefined, dwType: type?.name ?? '', dwTypeIndex: type?.index ?? '' }
}

export const partnerOperations = defineOperations({
  getCompanyquery({ query, world }) {
    const kind = query.number('companyType')
    const rows = world.partners
      .filter(({ dwHeadType }) => !kind || dwHeadType === kind || dwHeadType === 3)
      .filter(({ dwName, dwCode, lxr, tel }) => contains(query.text('companyComplex'), dwName, dwCode, lxr, tel))
      .map((partner) => partnerRow(world, partner))
    return page(rows, query)
  },

  companylxr: ({ query, world }) => page(byId(world.partners, query.number('id'))?.contacts ?? [], query),
})
