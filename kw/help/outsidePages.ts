import { t } from '@/kw/locale'

/** Who looks at an outside page, as far as the pages are told. */
export interface Visitor {
  /** Bearer token of the session; empty without one. */
  access: string
  /** The company's assistant, with the start of a query. */
  aiUrl: string
  language: string
  isQuantityOnly: boolean
  /** The warehouse with which the overview starts. */
  ckinfo: string
}

interface Places {
  baseUrl: string
  boardUrl: string
  privacyUrl: string
}

/** The statistics boards, by the `id` that others open them with. */
const boards: Record<string, { title: string, page: string }> = {
  rkfx: { title: '入库分析', page: 'entry' },
  ckfx: { title: '出库分析', page: 'goOut' },
  cgfx: { title: '采购分析', page: 'order' },
  xsfx: { title: '销售分析', page: 'sale' },
  ckgk: { title: '仓库概况', page: 'store' },
}

/** Title and address of an outside page. Some pages have no address yet. */
export function outsidePage(id: string, visitor: Visitor, places: Places): { title: string, address: string } {
  const { access, aiUrl, language, isQuantityOnly, ckinfo } = visitor
  if (id === 'yszc') return { title: '隐私政策', address: places.privacyUrl }
  if (id === 'ai') return { title: t('AI智能客服助手'), address: aiUrl && `${aiUrl}&T=${access}` }
  if (id === 'ndbg') return { title: t('年度报告'), address: '' }
  const board = boards[id]
  if (!board) return { title: '', address: '' }

  const record = JSON.stringify({ token: access, WebUrl: `${places.baseUrl}/`, IsManageMsl: isQuantityOnly })
  const warehouse = id === 'ckgk' ? `&CKInfo=${guarded(ckinfo)}` : ''
  return {
    title: t(board.title),
    address: `${places.boardUrl}/h5/kb/index.html#/pages/${board.page}/${board.page}`
      + `?userinfo=${guarded(record)}${warehouse}&language=${language}`,
  }
}

/** The boards read their query as it stands; only what would cut a value short is encoded. */
function guarded(value: string): string {
  return value.replace(/[%&#+]/g, encodeURIComponent)
}
