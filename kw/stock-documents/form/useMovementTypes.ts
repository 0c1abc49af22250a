import { shallowRef } from 'vue'
import { movemaddinit } from '@/kw/api/generalApi'
import type { MovementType } from '@/kw/api/ioTypeApi'
import { choose } from '@/kw/components/choose'
import { kinds } from '@/kw/documents/kinds'
import { ask } from '@/kw/locale/dialogs'
import { openScreen, rememberScreen } from '@/platform/navigation'
import { type Direction, directions } from '../directions'

/** The types of stock-in or stock-out that a company tells apart. */
export function useMovementTypes(direction: Direction) {
  const types = shallowRef<MovementType[]>()

  /** Answers also with the fields that the company has added to such documents. */
  async function load() {
    const { iotypedata, movemcustomer } = (await movemaddinit({ dirc: kinds[direction].goodsCode })).data.resData
    types.value = iotypedata
    return movemcustomer ?? []
  }

  async function chooseType(current: string): Promise<string | undefined> {
    const isStillHere = rememberScreen()
    if (!types.value) await load()
    if (!isStillHere()) return undefined
    if (types.value?.length) return (await choose(types.value, { current }))?.name
    if (await ask(`未设置${directions[direction].way}类型,是否前往设置`)) {
      types.value = undefined
      openScreen('/pageB/paramSetting/RK_CKsetting/RK_CKsetting', { page: direction })
    }
    return undefined
  }

  return { types, load, chooseType }
}
