/*
 * Describes the header of a purchase demand as a list of fields and hands it to the shared header
 * form, which works on the demand's own `header` through a ref. One flag, `isChange`, decides the
 * date rules, which fields are shown and whether custom fields are asked for. The lines of the
 * same demand are tied to the warehouse and the project before the form is made.
 */
import { toRef } from 'vue'
import { queryrequirepurtypeinit } from '@/kw/api/generalApi'
import { readProfile } from '@/kw/api/session'
import { choose } from '@/kw/components/choose'
import { chooseDepartment, chooseProject, chooseWarehouse } from '@/kw/forms/choices'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { followProject, followWarehouse, missingProjects } from '@/kw/goods-lines'
import { useRequisitioner } from '@/kw/session/requisitioner'
import { openScreen } from '@/platform/navigation'
import type { Demand } from './demand'

/**
 * The two are independent: `loadRecord` without `isChange` is a copy, filled from a record but
 * held to the rules of a new demand.
 */
interface Opening {
  /** It is stored already. */
  isChange: boolean
  /** Fetches the demand that is changed or copied. */
  loadRecord?: () => Promise<void>
}

/**
 * The header of a purchase demand. A stored one shows all its fields, but its type and the company's own ones stay, and
 * nobody insists on what it lacks.
 */
export function useDemandHeader(demand: Demand, { isChange, loadRecord }: Opening) {
  // Stays linked to the property, so a `header` that is replaced as a whole still reaches the form
  // and the getters below.
  const header = toRef(demand, 'header')
  // Empty for a new demand, so that the shared form's own defaults decide there.
  const shownIn = isChange ? { isShown: true, isLenient: true } : {}
  const isRequisitioner = useRequisitioner()

  followWarehouse(toRef(demand, 'lines'), 'cgxq', () => header.value.warehouse)
  followProject(toRef(demand, 'lines'), () => header.value.project)

  return useHeaderForm(header, {
    page: 'cgxq',
    loadRecord,
    today: isChange ? undefined : { field: 'date' },
    missingInLines: { project: () => missingProjects(demand.lines, header.value.project) },
    customFields: isChange ? async () => [] : undefined,
    // A function, so that the profile is read anew whenever the form asks for its fields.
    fields: () => [
      isChange
        ? { field: 'date', caption: '单据日期', control: 'date', isMain: true, isClearable: true, placeholder: '未选择以审核时间为准' }
        : { field: 'date', caption: '单据日期', control: 'date', isMain: true, isRequired: true, max: 'today' },
      { field: 'number', caption: '订单号', control: 'text', placeholder: '不填则自动编号', isShown: isChange },
      {
        field: 'warehouse', column: 'ckId', control: 'choice', isMain: true, ...shownIn,
        isRequired: isChange || undefined, invitation: '请选择仓库', choose: () => chooseWarehouse(header.value.warehouse),
      },
      {
        field: 'department', column: 'depId', control: 'choice', isMain: true, ...shownIn, placeholder: '请选择申请部门',
        choose: chooseDepartment,
      },
      {
        field: 'wantedBy', column: 'reqDate', control: 'date', isMain: true, ...shownIn, isClearable: true,
        whenMissing: '要求到货时间为空',
      },
      {
        field: 'purchaseType', column: 'purtype', control: 'choice', placeholder: '请选择采购类型',
        isShown: isChange ? false : undefined,
        // Fetched only when somebody opens the choice; a reply without `values` gives an empty
        // list.
        choose: (current) => choose(async () => (await queryrequirepurtypeinit()).data.resData.values ?? [], { current }),
        editChoices: isRequisitioner ? undefined : () => openScreen('/pageD/purchaseTypeSet/purchaseTypeSet'),
      },
      {
        field: 'project', column: 'projectid', control: 'choice', choose: chooseProject,
        isShown: Boolean(readProfile().isprojectmanagement), isLenient: isChange,
      },
      { field: 'remark', column: 'note', control: 'text', ...shownIn, placeholder: '请输入备注' },
    ],
  })
}
