/*
 * Builds the header form of a stock-in or stock-out document: its fields, their choices and the
 * values that one choice brings into other fields. The form works on a ref to the header of the
 * given document, so the watchers on warehouse and project see what the user enters. A chosen
 * partner brings his phone number, bank account and contact, after which his list of contacts is
 * fetched. Two watchers that run once do the work that has to wait for loaded data.
 */
import { shallowRef, toRef, watch } from 'vue'
import { companylxr } from '@/kw/api/partnerApi'
import { readProfile } from '@/kw/api/session'
import type { Id } from '@/kw/api/types'
import { choose } from '@/kw/components/choose'
import { chooseDepartment, choosePartner, choosePerson, chooseProject, chooseWarehouse, findPartner } from '@/kw/forms/choices'
import { useCompanions } from '@/kw/forms/useCompanions'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { followProject, missingProjects } from '@/kw/goods-lines'
import type { PartnerRow } from '@/kw/partners'
import { isInWeCom } from '@/platform/workPlatforms'
import { directions, hasEstimates, isAudited, laterDate } from '../directions'
import { type StockDocument, takeLinesTo } from './stockDocument'
import { useMovementTypes } from './useMovementTypes'

/** The header of a stock-in or stock-out document. */
export function useStockHeader(document: StockDocument, loadRecord?: () => Promise<void>) {
  const { direction, mode } = document
  const { partner } = directions[direction]
  // A ref to the property and not a copy: assigning `header.value` replaces `document.header`, and
  // the closures below read whichever header is current.
  const header = toRef(document, 'header')
  /** A stored document keeps its number, its warehouse and its type. */
  const isStored = mode === 'edit'
  const { types, load: loadTypes, chooseType, takeTypeOf } = useMovementTypes(direction, header)
  /** Names of the people who work for partners, by the ids of these. */
  const contacts = shallowRef<Record<Id, string[]>>({})
  // Looked up at each call by the partner who is in the header then, so names fetched for an
  // earlier partner are not offered for the next one.
  const contactsOfPartner = () => contacts.value[header.value.partner.id] ?? []
  // A key that exists in `custom`, even with an empty value, is kept there; any other belongs to
  // the header itself. Bank account fields have keys of the first kind, `phone` and `person` are
  // properties of the header.
  const ofPartner = useCompanions((field) => field in header.value.custom ? header.value.custom : header.value)
  followProject(toRef(document, 'lines'), () => header.value.project)
  // Sync flush runs this within the assignment that changes the id, before later code can read the
  // lines. Another warehouse object with the same id does not trigger it.
  watch(() => header.value.warehouse.id, (id) => void takeLinesTo(document, id), { flush: 'sync' })

  const form = useHeaderForm(header, {
    page: direction,
    loadRecord,
    today: isStored ? undefined : { field: 'date' },
    missingInLines: { project: () => missingProjects(document.lines, header.value.project) },
    // The load of the types also returns the custom fields: `value` becomes the key and `name` the
    // caption, by which `accountOf` finds the bank fields.
    customFields: async () => (await loadTypes()).map(({ name, value }) => ({ key: value, caption: name })),
    fields: () => [
      {
        field: 'date', caption: '单据日期', control: 'date', isMain: true,
        placeholder: laterDate(direction), isClearable: laterDate(direction) !== '', max: 'today',
      },
      {
        field: 'number', caption: '单据编号', control: 'text', isMain: isStored, isFixed: isStored,
        placeholder: '不输入则自动编号', canScan: true,
      },
      {
        field: 'warehouse', caption: '仓库', control: 'choice', isMain: true, isRequired: true, isFixed: isStored,
        invitation: '请选择仓库', choose: () => chooseWarehouse(header.value.warehouse, takeTypeOf),
      },
      {
        field: 'type', caption: '类型', control: 'choice', isMain: true, isRequired: true, isFixed: isStored,
        choose: chooseType,
      },
      {
        field: 'department', column: 'depname', caption: isInWeCom() ? '业务部门' : undefined, control: 'choice',
        choose: chooseDepartment,
      },
      {
        field: 'partner', column: 'dwname', control: 'name', isMain: true,
        // The picker is given `takePartner` so that the whole partner row, with phone, bank and
        // contact, reaches the companion fields.
        choose: () => choosePartner(partner, takePartner), follow: ofPartner.follow,
      },
      {
        field: 'person', column: 'lyr', control: 'text', isMain: isKeptByPerson(),
        choose: contactsOfPartner().length > 0 ? (current) => choose(contactsOfPartner(), { current }) : undefined, chooseText: '选择',
      },
      { field: 'phone', column: 'tel', control: 'tel' },
      { field: 'handler', column: 'jbr', control: 'text', choose: async () => (await choosePerson())?.name },
      {
        field: 'project', column: 'projectid', control: 'choice', choose: chooseProject,
        isShown: Boolean(readProfile().isprojectmanagement),
      },
      {
        field: 'isProvisional', caption: '是否暂估入库', control: 'chips',
        options: [{ value: true, text: '是' }, { value: false, text: '否' }],
        isShown: isAudited(direction) && hasEstimates(direction),
      },
      { field: 'remark', column: 'bz', control: 'text' },
    ],
  })

  if (loadRecord) {
    // `broughtBy` reads the custom fields of the form, so it waits for both flags. The watcher is
    // not immediate: they must not both be true yet when this composable is called.
    watch(() => form.isReady.value && form.isWhole.value, () => {
      void ofPartner.begin(findPartner(partner, header.value.partner).then(broughtBy))
    }, { once: true })
  }

  // A stock-out copied as a stock-in, or the reverse, needs a type of its new direction.
  if (mode === 'copy') {
    // `Boolean` leaves one change, from false to true. Without it the value could pass from
    // undefined to false when the types arrive first, and that would use up the single run. A type
    // whose name exists in the new direction too is kept.
    watch(() => Boolean(types.value && form.isReady.value), () => {
      if (!types.value?.some(({ name }) => name === header.value.type)) header.value.type = ''
    }, { once: true })
  }

  /** Types that keep account of who has the goods ask for his name. */
  function isKeptByPerson(): boolean {
    // False until the types have loaded, so `person` can become a main field only after that.
    return Boolean(types.value?.some(({ name, isLyManagement }) => isLyManagement && name === header.value.type))
  }

  function takePartner(chosen: PartnerRow | undefined): void {
    ofPartner.bring(broughtBy(chosen))
    // The companion fields are filled before this request and do not wait for it. A partner
    // without a contact in his row causes no request.
    if (chosen?.lxr) void loadContacts(chosen)
  }

  /** His phone number, his bank account and, when he has one, his contact: whoever has been named without him stays. */
  function broughtBy(chosen: PartnerRow | undefined): Record<string, string> {
    // Spreading undefined or an empty text adds no key. A partner with `tel` '555' and no `lxr`
    // gives phone '555' and no `person`, while no partner at all gives an empty phone.
    return { phone: chosen?.tel ?? '', ...accountOf(chosen), ...chosen?.lxr && { person: chosen.lxr } }
  }

  /** Companies that want to know it have added fields for it. */
  function accountOf(partner?: PartnerRow): Record<string, string> {
    const fields: Record<string, string> = {}
    // Fields are recognised by their exact caption; a company without these captions gets an empty
    // object.
    for (const { key, caption } of form.custom.value) {
      if (caption === '开户银行') fields[key] = partner?.yh ?? ''
      if (caption === '账户') fields[key] = partner?.zh ?? ''
    }
    return fields
  }

  async function loadContacts({ id, dwHeadType }: PartnerRow): Promise<void> {
    const { data } = await companylxr({
      dwtype: dwHeadType ?? '', id, pageIndex: 1, pageSize: 100,
    })
    // A shallow ref reacts only when its value is replaced, so a new object is assigned. Stored
    // under the partner's id, a late answer cannot show up under another partner.
    contacts.value = { ...contacts.value, [id]: data.resData.rows.map(({ name }) => name) }
  }

  return form
}
