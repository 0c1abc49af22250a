import { type Ref, shallowRef } from 'vue'
import { movemaddinit } from '@/kw/api/generalApi'
import { type MovementType, queryIotype } from '@/kw/api/ioTypeApi'
import type { WarehouseRow } from '@/kw/api/warehouseListApi'
import { choose } from '@/kw/components/choose'
import { kinds } from '@/kw/documents/kinds'
import { joined, t } from '@/kw/locale'
import { ask } from '@/kw/locale/dialogs'
import { showToast } from '@/platform/feedback'
import { openScreen } from '@/platform/navigation'
import { type Direction, directions } from '../directions'

/**
 * The types of stock-in or stock-out that a company tells apart, for the one in a header. What is handed out or taken back goes by
 * a type that keeps account of who has it (`isForHolders`).
 */
export function useMovementTypes(direction: Direction, header: Ref<{ type: string }>, { isForHolders = false } = {}) {
  const { way, typeOfWarehouse } = directions[direction]
  const types = shallowRef<MovementType[]>()

  /** Answers also with the fields that the company has added to such documents. */
  async function load() {
    const { iotypedata, movemcustomer } = (await movemaddinit({ dirc: kinds[direction].goodsCode })).data.resData
    types.value = iotypedata
    return movemcustomer ?? []
  }

  async function chooseType(current: string): Promise<string | undefined> {
    const type = await choose(async () => {
      if (!types.value) await load()
      return types.value ?? []
    }, { current, whenEmpty: offerSettings })
    return type?.name
  }

  async function offerSettings(): Promise<void> {
    if (!await ask(`未设置${way}类型,是否前往设置`)) return
    types.value = undefined
    openScreen('/pageB/paramSetting/RK_CKsetting/RK_CKsetting', { page: direction })
  }

  /** The last one that a warehouse has brought; any other was somebody's own choice. */
  let brought = ''
  let latest: WarehouseRow | undefined

  /** A warehouse brings the type of its documents, in place of the one that was there. */
  async function takeTypeOf(warehouse: WarehouseRow): Promise<void> {
    latest = warehouse
    const type = warehouse[typeOfWarehouse] ?? ''
    const shown = isForHolders ? '' : type
    const isOwnChoice = ![brought, type, ''].includes(header.value.type)
    header.value.type = brought = shown
    const isFitting = type !== '' && await fits(type)
    // Somebody may have been faster.
    if (latest !== warehouse || header.value.type !== shown) return
    header.value.type = brought = isFitting ? type : ''
    if (isFitting && isOwnChoice) void showToast(joined(t('类型已改为'), type))
  }

  /** One that was deleted is still named by its warehouses; one that is only hidden from those who choose still counts. */
  async function fits(name: string): Promise<boolean> {
    if (!types.value) await load()
    const offered = types.value?.find((type) => type.name === name)
    if (offered || isForHolders) return !isForHolders || Boolean(offered?.isLyManagement)
    const { rows } = (await queryIotype({ pageIndex: 1, pageSize: 10000 })).data.resData
    return rows.some((type) => type.name === name && type.dirc === way)
  }

  return { types, load, chooseType, takeTypeOf }
}
