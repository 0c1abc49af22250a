import { bindproject } from '@/kw/api/generalApi'
import type { OptionRow } from '@/kw/api/types'
import { choose } from '@/kw/components/choose'
import { type Answers, openPicker } from '@/platform/navigation'
import type { Choice } from './formFields'

type Warehouse = Exclude<Answers['getck'][0], ''>
type Partner = Exclude<Answers['getDw'][0], ''>

export async function chooseDepartment(): Promise<Choice | undefined> {
  const node = await openPicker('getdep', '/pageB/componentPage/treePage/treePage', { pageType: 'dep' })
  return node === undefined ? undefined : { id: node ? node.id : '', name: node ? node.name : '' }
}

export async function choosePerson(): Promise<Choice | undefined> {
  return openPicker('getPeople', '/pageB/componentPage/queryList/queryList', { pageType: 'people' })
}

/** `take` fills in what else comes with the warehouse. */
export async function chooseWarehouse(take?: (warehouse: Warehouse) => void): Promise<Choice | undefined> {
  const warehouse = await openPicker('getck', '/pageB/componentPage/queryCK/queryCK', { isshowstop: false })
  if (!warehouse) return undefined
  take?.(warehouse)
  return { id: warehouse.id, name: warehouse.ckName }
}

/** `take` fills in what else comes with the partner, and takes it away when the user wants none. */
export async function choosePartner(
  kind: 'customer' | 'supplier', take?: (partner: Partner | undefined) => void,
): Promise<Choice | undefined> {
  const partner = await openPicker('getDw', '/pageB/dw/dw', { pageType: kind === 'customer' ? 0 : 1, isIndex: false })
  if (partner === undefined) return undefined
  take?.(partner || undefined)
  return partner ? { id: partner.id, name: partner.dwName } : { id: 0, name: '' }
}

/** The first entry, with the id -1, leaves the project to each line. */
export async function chooseProject(several = '多个项目'): Promise<Choice | undefined> {
  const { data } = await bindproject()
  const project = await choose<OptionRow>([{ name: several, value: -1 }, ...data.resData.rows], 'bindproject')
  return project && { id: project.value, name: project.name }
}
