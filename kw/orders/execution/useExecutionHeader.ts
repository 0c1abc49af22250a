/*
 * Builds the header form of the stock document that carries out an order, and fills in its
 * movement type in the background. `settle` keeps the running search for the type in `settling`,
 * and `settleType` lets a caller wait for it. A search starts at set-up where there is no
 * `loadRecord`, otherwise when the form calls it, and again when another warehouse is chosen. The
 * lines of the execution are read only to find missing projects.
 */
import { toRef } from 'vue'
import { readProfile } from '@/kw/api/session'
import { companySettings, isSwitchedOn } from '@/kw/company/company'
import { chooseDepartment, choosePartner, choosePerson, chooseProject, chooseWarehouse, findWarehouse } from '@/kw/forms/choices'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { missingProjects } from '@/kw/goods-lines'
import { useMovementTypes } from '@/kw/stock-documents'
import { untilGivenUp } from '@/platform/feedback'
import { type Execution, SEVERAL_PROJECTS } from './execution'
import { executionKinds, type ExecutionKind } from './executionKinds'

/** The header of the stock document that carries out an order. */
export function useExecutionHeader(kind: ExecutionKind, execution: Execution, loadRecord?: () => Promise<void>) {
  const { order, direction, partner, person } = executionKinds[kind]
  const header = toRef(execution, 'header')
  // Both 'drawing' and 'return' have the order 'ly', so taking goods and bringing them back are
  // treated alike here and at the partner field.
  const { types, load: loadTypes, chooseType, takeTypeOf } = useMovementTypes(direction, header, { isForHolders: order === 'ly' })

  /** Ends when the type is filled in, or nobody knows one. */
  let settling = Promise.resolve()

  function settle(work: Promise<void>): void {
    // A search that fails counts as ended, so waiting for `settling` never throws on its account.
    // A newer search replaces the older one here.
    settling = work.catch(() => undefined)
  }

  /** Nobody is asked for a type that is about to be filled in. Who doesn't want to wait any longer chooses himself. */
  async function settleType(): Promise<void> {
    if (!header.value.type) await untilGivenUp('', settling)
  }

  /** Also the warehouse that the order names brings its type. */
  async function takeTypeOfOrder(): Promise<void> {
    // Remembered before the wait, so that a late answer can be told from the warehouse that is
    // chosen by then.
    const named = header.value.warehouse
    // Both requests run side by side, and movement types that are there already are not loaded
    // again.
    const [warehouse] = await Promise.all([findWarehouse(named), types.value ?? loadTypes()])
    // The type is taken only if the warehouse was found, is still the one that was looked up, and
    // no type was entered meanwhile. Without these checks a slow answer would overwrite what
    // somebody chose.
    if (warehouse && header.value.warehouse === named && !header.value.type) await takeTypeOf(warehouse)
  }

  // The page may have gone before it was told.
  if (!loadRecord) settle(takeTypeOfOrder())

  // `useExecution` offers no load when a draft was kept. `loadRecord &&` then passes on undefined,
  // so that the stored order is not fetched over the draft.
  const form = useHeaderForm(header, {
    page: direction,
    loadRecord: loadRecord && (() => {
      // Not awaited: the search runs beside the load, and the promise returned is that of the load
      // alone.
      settle(takeTypeOfOrder())
      return loadRecord()
    }),
    missingInLines: { project: () => missingProjects(execution.lines, header.value.project) },
    fields: () => [
      {
        field: 'date', caption: '单据日期', control: 'date', isMain: true, isClearable: true, max: 'today',
        placeholder: '选择单据日期',
      },
      { field: 'number', caption: '单据编号', control: 'text', placeholder: '不填则自动编号', canScan: true },
      {
        field: 'warehouse', caption: '仓库', control: 'choice', isMain: true, isRequired: true, placeholder: '选择仓库', invitation: '请选择仓库',
        // The type of the new warehouse goes through `settle` too, so a `settleType` that is
        // called afterwards waits for this search.
        choose: () => chooseWarehouse(header.value.warehouse, (warehouse) => settle(takeTypeOf(warehouse))),
      },
      {
        field: 'type', caption: '类型', control: 'choice', isMain: true, isRequired: true, placeholder: '选择类型', invitation: '请选择类型',
        choose: chooseType,
      },
      { field: 'department', column: 'depname', control: 'choice', placeholder: '选择部门', choose: chooseDepartment },
      {
        field: 'partner', column: 'dwname', caption: partner.caption, control: 'name', isMain: true, emptyId: '', placeholder: `输入${partner.caption}`,
        choose: () => choosePartner(partner.kind),
        // Most requisitions are for colleagues.
        ...order === 'ly' ? { isShown: header.value.hasPartner, isRequired: false } : {},
      },
      {
        field: 'project', column: 'projectid', control: 'choice',
        choose: (current) => chooseProject(current, SEVERAL_PROJECTS), isShown: Boolean(readProfile().isprojectmanagement),
      },
      { field: 'person', column: 'lyr', caption: person, control: 'text', placeholder: `输入${person}` },
      { field: 'handler', column: 'jbr', control: 'text', placeholder: '输入经办人', choose: async () => (await choosePerson())?.name },
      { field: 'phone', column: 'tel', control: 'tel', placeholder: '输入联系电话' },
      { field: 'orderNumber', caption: '订单号', control: 'text', isMain: true, isFixed: true },
      {
        field: 'isProvisional', caption: '是否暂估入库', control: 'chips',
        options: [{ value: true, text: '是' }, { value: false, text: '否' }],
        isShown: kind === 'purchase' && companySettings().hasDocumentAudit && isSwitchedOn('暂估入库', '全局参数'),
      },
      { field: 'remark', column: 'bz', control: 'text', placeholder: '输入备注' },
    ],
  })

  return { form, settleType }
}
