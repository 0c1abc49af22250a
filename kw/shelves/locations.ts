/*
 * Supplies the shared location screens with the full client's own requests, pickers, pages and
 * messages. It is a function, so each caller gets an object of its own.
 */
import * as api from '@/kw/api/locationBrowseApi'
import { openGoodsDetails } from '@/kw/components/goodsDetails'
import { pickLocation, pickWarehouse } from '@/kw/components/pick'
import { t } from '@/kw/locale'
import { ask } from '@/kw/locale/dialogs'
import { showToast } from '@/platform/feedback'
import { goBack, openScreen } from '@/platform/navigation'
import type { LocationEnvironment } from '@/warehouse/locations/environment'

/** How the full client shows the storage locations of a warehouse. */
export const locationEnvironment = (): LocationEnvironment => ({
  api,
  // Loads at once, without waiting for anything.
  begin: (load) => load(),
  chooseWarehouse: () => pickWarehouse(),
  // The picker expects the warehouse id as `ckid`, so it is renamed here.
  chooseLocation: ({ id: ckid, ckName }) => pickLocation({ ckid, ckName }),
  openLocation: (location) => openScreen('/pageA/KWBrowse/KWDetail/KWDetail', location),
  // `id` has to follow the spread: goods details go by `hpid`, which must win over any `id` the
  // goods bring along.
  openGoods: (goods) => openGoodsDetails({ ...goods, id: goods.hpid }),
  leave: goBack,
  confirm: ask,
  tellSuccess: (text) => showToast(t(text), 1000),
  texts: { changed: '修改成功', deletion: '确定删除该库位吗？' },
  overview: { pageSize: 10, forgetsName: false, offersOnlyWhenBare: false },
})
