/*
 * Connects the shared statistics screens to this client: its requests, session, pickers, routes
 * and captions. The screens receive these through one object and hand over their own state, such
 * as the `warehouse` ref, for the pickers to write to.
 */
import { readSession } from '@/kw/api/session'
import * as statisticsApi from '@/kw/api/statisticsApi'
import { openGoodsDetails } from '@/kw/components/goodsDetails'
import { pickTreeNode, pickWarehouse } from '@/kw/components/pick'
import ScreenPage from '@/kw/components/ScreenPage.vue'
import { t } from '@/kw/locale'
import { onShow, openScreen, type Path } from '@/platform/navigation'
import type { Environment, ScreenName } from '@/statistics/environment'
import { legendFigure } from '@/statistics/figures'
import { seesAmounts } from './seesAmounts'

/**
 * The `Record` type makes a screen name without a path a compile error.
 */
const paths: Record<ScreenName, Path> = {
  stockInAnalysis: '/pageC/entry/entry',
  stockOutAnalysis: '/pageC/goOut/goOut',
  periods: '/pageC/everyDayDetail/everyDayDetail',
  documentTypes: '/pageC/orderType/orderType',
  goodsTypes: '/pageC/goodsType/goodsType',
  ranking: '/pageC/ranking/ranking',
  goodsRanking: '/pageC/store/goodRank/goodRank',
}

/** How the full client shows the screens of `statistics/`. */
export const environment: Environment = {
  Page: ScreenPage,
  async ask({ operation, body }) {
    const { data } = await statisticsApi[operation](body as never)
    return data.resData as never
  },
  // Empty when nobody is signed in.
  account: () => readSession()?.token ?? '',
  showsAmounts: seesAmounts,
  open: (screen, query) => openScreen(paths[screen], { ...query }),
  // Loads whenever the screen shows, and returns the handler that lets the user pick a warehouse.
  attend({ load, warehouse }) {
    onShow(load)
    return async () => {
      const chosen = await pickWarehouse({ isAll: true, isReset: Boolean(warehouse.value.ckid) || undefined })
      // `undefined` keeps the present warehouse, while another empty result stands for all of
      // them, with id 0.
      if (chosen !== undefined) warehouse.value = chosen ? { ckid: chosen.id, ckName: chosen.ckName } : { ckid: 0, ckName: t('所有仓库') }
    }
  },
  attendGoodsType: (take) => async () => {
    const chosen = await pickTreeNode('hplx')
    // Here too `undefined` changes nothing; an empty choice passes on an empty name.
    if (chosen !== undefined) take(chosen ? chosen.name : '')
  },
  openGoods: openGoodsDetails,
  sortPrefix: () => `${t('按')} `,
  legendFigure: (value) => legendFigure(value, ` ${t('万')}`),
  sliceFigure: ({ precent }) => precent,
}
