import { toRef, watch } from 'vue'
import { findPartner } from '@/kw/forms/choices'
import { useCompanions } from '@/kw/forms/useCompanions'
import { useHeaderForm } from '@/kw/forms/useHeaderForm'
import { followProject, followWarehouse, missingProjects } from '@/kw/goods-lines'
import { type OrderKind, orderKinds } from '../orderKinds'
import type { NewOrder } from './newOrder'
import { broughtBy, orderFields, paymentField } from './orderFields'

interface Opening {
  /** The order is stored already. */
  isChange?: boolean
  /** Its goods come from a demand. */
  isFromDemand?: boolean
  /** Fetches the order that is changed or copied. */
  loadRecord?: () => Promise<void>
}

/** The header of an order that is being entered. */
export function useOrderHeader(kind: OrderKind, order: NewOrder, { isChange, isFromDemand, loadRecord }: Opening) {
  const header = toRef(order, 'header')
  const ofPartner = useCompanions(() => header.value)

  followWarehouse(toRef(order, 'lines'), kind, () => header.value.warehouse)
  followProject(toRef(order, 'lines'), () => header.value.project)

  watch(() => header.value.isLent, (isLent) => {
    if (!isLent) Object.assign(header.value, { returnBy: '', remindOn: '' })
  })

  function fields() {
    const ownFields = orderFields(kind, header.value, { isChange, ofPartner })
    if (!isChange) return [...ownFields, ...isFromDemand ? [] : paymentField(kind)]
    // When the goods are wanted, the demand says.
    return ownFields.filter(({ field }) => !isFromDemand || field !== 'wantedBy')
  }

  const form = useHeaderForm(header, {
    page: kind, loadRecord, fields, today: isChange ? undefined : { field: 'date' },
    missingInLines: { project: () => missingProjects(order.lines, header.value.project) },
  })
  if (loadRecord) {
    watch(form.isReady, () => {
      void ofPartner.begin(findPartner(orderKinds[kind].partner.kind, header.value.partner).then(broughtBy))
    }, { once: true })
  }
  return form
}
