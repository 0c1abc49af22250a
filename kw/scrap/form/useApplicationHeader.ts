/*
 * Describes the header form of an application and keeps the goods lines in step with whose goods
 * they are. The warehouse is passed to `followWarehouse`, and a new holder makes `renewHeld` run
 * on the lines. Changing the source or the person first goes through `agreeToDrop`, which empties
 * the lines once the user consents. All of this works on the application object passed in, so the
 * lines change for whoever else holds it.
 */
import { toRef, watch } from 'vue'
import type { ScrapSource } from '@/kw/api/scrapApi'
import { chooseDepartment, chooseWarehouse } from '@/kw/forms/choices'
import { type Choice, noChoice } from '@/kw/forms/formFields'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { followWarehouse, renewHeld } from '@/kw/goods-lines'
import { ask } from '@/kw/locale/dialogs'
import { openScreen } from '@/platform/navigation'
import { chooseHolder, chooseReason, chooseScrapWarehouse } from '../choices'
import { type ScrapKind, scrapKinds, sourceNames } from '../scrapKinds'
import type { Application } from './application'

/**
 * Handed to the choice of a scrap warehouse for full accounts only; simple accounts get undefined
 * instead.
 */
const firstWarehouse = {
  text: '新增仓库', open: () => openScreen('/pageD/scrapckset/addOrEditScrapck/addOrEditScrapck', { type: 'add' }),
}

/** The header of an application. Nobody changes whose goods a stored one names; a simple account names its own user. */
export function useApplicationHeader(
  application: Application, kind: ScrapKind,
  { isChange, isRequisitioner, loadRecord }: { isChange: boolean, isRequisitioner: boolean, loadRecord?: () => Promise<void> },
) {
  const header = toRef(application, 'header')
  const { sources, reasonCaption } = scrapKinds[kind]

  // The callback has three answers: `noChoice` for source 3, the warehouse for source 2 once one
  // is chosen, and undefined otherwise, which covers goods held by a person.
  followWarehouse(toRef(application, 'lines'), kind, () => {
    const { source, warehouse } = header.value
    if (source === 3) return noChoice
    return source === 2 && warehouse.id ? warehouse : undefined
  })

  /** Whose goods have been chosen: he may have been cleared since. */
  let owner = ''
  // A cleared holder has an empty name, so `owner` keeps the last real one. Running at once picks
  // up a holder who is already set, such as the user of a simple account.
  watch(() => header.value.holder, ({ name }) => {
    owner = name || owner
    if (name && header.value.source === 1 && application.lines.length > 0) void renewHeld(toRef(application, 'lines'), () => header.value.holder.name)
  }, { immediate: true })

  /** Goods of somebody else, or from elsewhere, cannot stay. */
  async function agreeToDrop(question: string): Promise<boolean> {
    // With no lines there is nothing to lose, so the change is agreed to without a question. After
    // a no the lines stay and the caller gets false.
    if (application.lines.length === 0) return true
    const isAgreed = await ask(question)
    if (isAgreed) application.lines = []
    return isAgreed
  }

  async function changeHolder(current: string): Promise<Choice | undefined> {
    const chosen = await chooseHolder(current)
    // Compares with `owner`, not with the current field: after choosing A and clearing it,
    // choosing A again keeps the lines, while choosing B asks first. The first person ever chosen
    // raises no question.
    if (!chosen || !owner || chosen.name === owner) return chosen
    return await agreeToDrop('切换使用人将自动清空已选择货品，是否仍要切换?') ? chosen : undefined
  }

  return useHeaderForm(header, {
    loadRecord,
    today: isChange ? undefined : { field: 'date' },
    // A function, because what is shown depends on the current source: the warehouse field belongs
    // to 2, the holder field to 1. A stored document offers just its own source as an option.
    fields: () => [
      { field: 'date', caption: '单据日期', control: 'date', isMain: true, max: 'today', isFixed: isChange },
      {
        field: 'source', caption: '来源', control: 'chips', isMain: true, isShown: !isRequisitioner,
        options: (isChange ? [header.value.source] : sources as readonly ScrapSource[])
          .map((source) => ({ value: source, text: sourceNames[source] })),
        // Tapping the source that is already chosen must not cost the user his lines, so it passes
        // without a question.
        agree: async (source) => source === header.value.source || agreeToDrop('切换来源将自动清空已选择货品,是否仍要切换?'),
      },
      {
        field: 'warehouse', caption: '来源仓库', control: 'choice', isMain: true, isRequired: true, isShown: header.value.source === 2,
        whenMissing: '请选择来源仓库', choose: () => chooseWarehouse(header.value.warehouse),
      },
      {
        field: 'holder', caption: '使用人', control: 'choice', isMain: true, isRequired: true, isShown: header.value.source === 1,
        isUser: true, isFixed: isRequisitioner, whenMissing: '请选择使用人', choose: changeHolder,
      },
      {
        field: 'scrapWarehouse', caption: '报废仓库', control: 'choice', isMain: true, isRequired: true, isShown: kind === 'df',
        whenMissing: '请选择报废仓库', choose: (current) => chooseScrapWarehouse(current, isRequisitioner ? undefined : firstWarehouse),
      },
      { field: 'reason', caption: reasonCaption, control: 'choice', isMain: true, choose: chooseReason },
      { field: 'department', caption: '部门', control: 'choice', choose: chooseDepartment },
      { field: 'number', caption: '单号', control: 'text', placeholder: '不输入则自动编号', isFixed: isChange },
      { field: 'remark', caption: '备注', control: 'text' },
    ],
  })
}
