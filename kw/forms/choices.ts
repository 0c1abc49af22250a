import { bindproject } from '@/kw/api/generalApi'
import { lookUpPartners, type PartnerRow, queryother } from '@/kw/api/goodsApi'
import { isSameId } from '@/kw/api/isSameId'
import type { OptionRow } from '@/kw/api/types'
import { queryckrightcontrol, type WarehouseRow } from '@/kw/api/warehouseListApi'
import { isRequisitioner } from '@/kw/company/rights'
import { choose } from '@/kw/components/choose'
import { pickPartner, pickPerson, pickTreeNode, pickWarehouse } from '@/kw/components/pick'
import type { Choice } from './formFields'

export async function chooseDepartment(): Promise<Choice | undefined> {
  const node = await pickTreeNode('dep')
  return node === undefined ? undefined : { id: node ? node.id : '', name: node ? node.name : '' }
}

export async function choosePerson(): Promise<Choice | undefined> {
  return pickPerson()
}

/**
 * One in use; the `present` one chosen again changes nothing. `take` fills in what else comes with another warehouse, `side` says
 * which one of a transfer it is.
 */
export async function chooseWarehouse(
  present: Choice, take?: (warehouse: WarehouseRow) => void, side?: { id: 'dc' | 'dr', TransmType: 0 | 1 },
): Promise<Choice | undefined> {
  const warehouse = await pickWarehouse({ ...side, isshowstop: false })
  // Some servers tell a document's warehouse without its name.
  if (!warehouse || present.name && isSameId(warehouse.id, present.id)) return undefined
  take?.(warehouse)
  return { id: warehouse.id, name: warehouse.ckName }
}

/** What the choice would tell of a warehouse that somebody else has named. */
export async function findWarehouse({ id, name }: Choice): Promise<WarehouseRow | undefined> {
  if (!id) return undefined
  const { data } = await queryckrightcontrol({
    ckname: name, isPublic: isRequisitioner(), isshowstop: false, pageindex: 1, pagesize: 100,
  })
  return data.resData.rows.find((warehouse) => isSameId(warehouse.id, id))
}

/** Also one that is no longer in use: its documents are still there. */
export async function chooseAnyWarehouse(): Promise<Choice | undefined> {
  const warehouse = await pickWarehouse()
  return warehouse ? { id: warehouse.id, name: warehouse.ckName } : undefined
}

/** `take` fills in what else comes with the partner, and takes it away when the user wants none. */
export async function choosePartner(
  kind: 'customer' | 'supplier', take?: (partner: PartnerRow | undefined) => void,
): Promise<Choice | undefined> {
  const partner = await pickPartner(kind === 'customer' ? 0 : 1)
  if (partner === undefined) return undefined
  take?.(partner || undefined)
  return partner ? { id: partner.id, name: partner.dwName } : { id: 0, name: '' }
}

/**
 * What the choice would tell of a partner whom a stored record names. A purchase that was copied from a sale still has its customer:
 * whoever is not found among the one `kind` may be of the other.
 */
export async function findPartner(kind: 'customer' | 'supplier', { id, name }: Choice): Promise<PartnerRow | undefined> {
  if (!id) return undefined
  for (const companyType of kind === 'customer' ? [1, 2] : [2, 1]) {
    const { data } = await lookUpPartners({ companyComplex: name, companyType, pageIndex: 1, pageSize: 100 })
    const partner = data.resData?.rows.find((other) => isSameId(other.id, id))
    if (partner) return partner
  }
  return undefined
}

/** The first entry, with the id -1, leaves the project to each line; `several` names it, and without a name it is not there. */
export async function chooseProject(current?: string, several = '多个项目'): Promise<Choice | undefined> {
  const project = await choose<OptionRow>(async () => {
    const { rows } = (await bindproject()).data.resData
    return several ? [{ name: several, value: -1 }, ...rows] : rows
  }, { current })
  return project && { id: project.value, name: project.name }
}

export async function chooseUnit(current?: string): Promise<string | undefined> {
  return (await choose(async () => (await queryother({ gid: '计量单位' })).data.resData.rows, { current }))?.name
}
