/*
 * Supplies the storage location screens with the operations, pickers, addresses, dialogs and texts
 * of a host app. The screens know a warehouse by `id`, while pickers and addresses take `ckid`, so
 * the functions here rename it on the way.
 */
import { loadForSession } from '@/hosted/hostUserInfo'
import { showModal, showToast } from '@/platform/feedback'
import { leaveHostedScreen } from '@/platform/hostBridge'
import { openScreen } from '@/platform/navigation'
import type { LocationEnvironment } from '@/warehouse/locations/environment'
import { locationApi } from '../operations'
import { pickLocation, pickWarehouse } from '../pickers/pick'

/** How a host app shows the storage locations of a warehouse. */
export const locationEnvironment = (): LocationEnvironment => ({
  api: locationApi,
  begin: loadForSession,
  // The name tells the picker who asks and has to be one of its known openers; whatever is not the
  // overview asks as `location`.
  chooseWarehouse: (from) => pickWarehouse(from === 'overview' ? 'browse' : 'location'),
  chooseLocation: ({ id: ckid, ckName }) => pickLocation('browse', { ckid, ckName }),
  openLocation: (location) => openScreen('/pages/browse/detail/detail', location),
  openManagement: ({ id: ckid, ckName }) => openScreen('/pages/location/location', { tag: 'bro', ckid, ckName }),
  leave: leaveHostedScreen,
  confirm: (content) => showModal({ content, showCancel: true }),
  // The toast is not waited for: the promise ends at once, and the screen can go on while the text
  // still stands.
  async tellSuccess(text) {
    void showToast(text, 2000)
  },
  texts: { changed: '修改库位成功', deletion: '确定要删除吗？', deleted: '删除库位成功' },
  overview: { pageSize: 15, forgetsName: true, offersOnlyWhenBare: true },
})
