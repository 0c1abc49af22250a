/*
 * Connects the shared statistics screens with a host app: the host picks warehouses and goods
 * types and says whether amounts show, and the screens load accordingly. `attend` wraps the
 * screen's load once, listens for choices, and then begins in one of three ways: when the host
 * names a warehouse, when it hands over user info, or at once. These ways share one `showsAmounts`
 * ref and set it before they load. Since watchers are registered on the way, all this belongs in
 * the setup of the screen.
 */
import { ref, type Ref, watch } from 'vue'
import { type HostChoice, hearChoices, parseHostText } from '@/kw/components/hostChoices'
import { AppMethod, publishToHost } from '@/platform/hostBridge'
import { onShow, openScreen, type Path, useQuery } from '@/platform/navigation'
import type { Environment, Operation, ScreenName, Warehouse } from '@/statistics/environment'
import { chartFigure, legendFigure } from '@/statistics/figures'
import { frontEnd } from '../frontEnd'
import HostedPage from '../HostedPage.vue'
import { keepUserInfo, onceForEachSession, readHostUserInfo, wasHandedIn } from '../hostUserInfo'
import { request } from '../request'
import { habitOf, type HostedScreen } from './habits'

const paths: Record<ScreenName, Path> = {
  stockInAnalysis: '/pages/entry/entry',
  stockOutAnalysis: '/pages/goOut/goOut',
  periods: '/pages/everyDayDetail/everyDayDetail',
  documentTypes: '/pages/orderType/orderType',
  goodsTypes: '/pages/goodsType/goodsType',
  ranking: '/pages/ranking/ranking',
  goodsRanking: '/pages/store/goodRank/goodRank',
}

/** The others are asked with a body. */
const readByAddress: Operation[] = ['appckinfoanalyse', 'appckinfohprank', 'appckprofitanalyse', 'saleprofit']

/** How a host app shows one of the screens of `statistics/`; for the setup of that screen. */
export function useHostedEnvironment(screen: HostedScreen): Environment {
  const showsAmounts = ref(true)
  // Does nothing until `attendGoodsType` replaces it. `attend` passes on a function that looks it
  // up at each call, so the two may be called in either order.
  let takeGoodsType: (name: string) => void = () => undefined

  return {
    Page: HostedPage,
    async ask({ operation, body }) {
      const { resData } = await request(readByAddress.includes(operation) ? 'GET' : 'POST', operation, body)
      return resData as never
    },
    account: () => readHostUserInfo()?.token ?? '',
    showsAmounts: () => showsAmounts.value,
    open: (name, query) => openScreen(paths[name], { ...query }),
    attend({ load: loadAll, warehouse }) {
      // The choices of the host and the beginning share this one wrapped load, so a new session
      // repeats what was due whichever of them asked.
      const load = onceForEachSession(loadAll)
      hearWarehouse(screen, warehouse, load, (name) => takeGoodsType(name))
      if (screen === 'overview') beginWithWarehouse(warehouse, showsAmounts, load)
      else if (screen === 'analysis') beginWithUserInfo(showsAmounts, load)
      else beginAtOnce(screen, showsAmounts, load)
      return () => AppMethod('choseCk')
    },
    attendGoodsType(take) {
      takeGoodsType = take
      return () => AppMethod('choseHplb')
    },
    sortPrefix: () => '按',
    // Zero, an empty value and anything that is no number get the front end's own text for zero.
    legendFigure: (value) => Number(value) ? legendFigure(value, '万') : frontEnd.legendZero,
    sliceFigure: ({ value }) => screen === 'documentTypes' || screen === 'goodsTypes' ? String(value) : chartFigure(value),
  }
}

function hearWarehouse(
  screen: HostedScreen, warehouse: Ref<Warehouse>, load: () => void, takeGoodsType: (name: string) => void,
): void {
  const { isWarehouse = () => true, idOf = (id) => id, all = 0, ignoresOthers } = habitOf(screen)
  // A goods type loads after it has been taken over. A choice that is neither still loads, unless
  // the screen ignores others: type 2 on `goodsRanking` ends here without a request.
  hearChoices((choice, isText) => {
    if (isWarehouse(choice, isText)) warehouse.value = warehouseIn(choice, all, (id) => idOf(id, isText))
    else if (screen === 'goodsTypes' && String(choice.type) === '2') takeGoodsType(choice.name ?? '')
    else if (ignoresOthers) return
    load()
  })
}

/**
 * A choice without a name means all warehouses, whatever its id: { id: '12', name: '' } gives 0,
 * or an empty text on `goodsRanking`.
 */
function warehouseIn({ id = 0, name }: HostChoice, all: Warehouse['ckid'] = 0, idOf = (id: Warehouse['ckid']) => id): Warehouse {
  return name ? { ckid: idOf(id), ckName: name } : { ckid: all, ckName: '所有仓库' }
}

/** The host says with which warehouse. */
function beginWithWarehouse(warehouse: Ref<Warehouse>, showsAmounts: Ref<boolean>, load: () => void): void {
  publishToHost({
    postCK(text) {
      const choice = parseHostText<HostChoice>(text)
      if (!choice) return
      warehouse.value = warehouseIn(choice)
      showsAmounts.value = mayShowAmounts()
      load()
    },
  })
}

/** The host says who looks at it, unless another screen has opened it. */
function beginWithUserInfo(showsAmounts: Ref<boolean>, load: () => void): void {
  const begin = () => {
    // Unreadable or absent user info starts nothing; the screen goes on waiting for the host.
    if (!readHostUserInfo('userInfo')) return
    showsAmounts.value = mayShowAmounts()
    load()
  }
  publishToHost({
    userInfo(text) {
      // Has to come first, because `begin` reads the user info back from where this keeps it.
      keepUserInfo('userInfo', text)
      begin()
    },
  })
  if (wasHandedIn()) begin()
  if (!useQuery().has('condition')) return
  // What the screen below has hidden must not show here.
  showsAmounts.value = readHostUserInfo('userInfo')?.IsManageMsl === undefined || mayShowAmounts()
  load()
}

function beginAtOnce(screen: HostedScreen, showsAmounts: Ref<boolean>, load: () => void): void {
  // Runs at the start, whenever the screen shows, and when user info appears or disappears. A
  // changed value within existing user info takes effect only at the next showing.
  const obey = () => {
    // This one shows them as long as the host has said nothing.
    if (screen !== 'documentTypes' || readHostUserInfo('userInfo')) showsAmounts.value = mayShowAmounts()
  }
  obey()
  onShow(obey)
  // The first session may come late. Later ones count when the screen shows again.
  watch(() => Boolean(readHostUserInfo('userInfo')), obey)
  load()
}

/**
 * Only the text "false" shows amounts. A boolean false, a missing field and missing user info all
 * hide them.
 */
function mayShowAmounts(): boolean {
  return readHostUserInfo('userInfo')?.IsManageMsl === 'false'
}
