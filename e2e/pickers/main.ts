/** A client of pickers and a form that opens any of them and shows what it answers. */
import { createApp, defineComponent, h, ref } from 'vue'
import { RequestEnded } from '@/kw/api/requestEnded'
import { loadSettings } from '@/kw/api/settings'
import App from '@/kw/App.vue'
import { login } from '@/kw/application'
import type { } from '@/kw/goods'
import type { } from '@/kw/partners'
import type { } from '@/kw/pickers'
import '@/kw/styles.css'
import { dismissTopDialog, topDialog } from '@/platform/feedback'
import { type Answers, openPicker, openScreen, type Path, type Route, startNavigation, useQuery } from '@/platform/navigation'

/**
 * Makes /form a valid Path for the compiler, so that openScreen and the table of screens accept
 * it.
 */
declare module '@/platform/navigation' {
  interface Paths { '/form': true }
}

const Form = defineComponent(() => {
  const answer = ref('nothing yet')
  const title = useQuery().text('title') || 'first'
  // Runs in the setup of each form, so the form created last owns both functions and receives the
  // answers. Leaving that form does not give them back to the one below.
  Object.assign(window, {
    openForm: (title: string) => openScreen('/form', { title }),
    pick: async (name: keyof Answers, path: Path, query: object) => {
      // JSON.stringify returns undefined for undefined, and the fallback text then marks a picker
      // that was left. An empty string becomes "" in quotation marks and stays distinguishable.
      // The old text remains until the picker closes.
      answer.value = JSON.stringify(await openPicker(name, path, { ...query })) ?? 'left without an answer'
    },
  })
  return () => [h('h1', title), h('output', answer.value)]
})

const screens: [Path, Route['screen']][] = [
  ['/form', async () => ({ default: Form })],
  ['/pageB/componentPage/queryCK/queryCK', () => import('@/kw/pickers/WarehousePicker.vue')],
  ['/pageB/componentPage/queryKW/queryKW', () => import('@/kw/pickers/LocationPicker.vue')],
  ['/pageB/componentPage/queryList/queryList', () => import('@/kw/pickers/PeoplePicker.vue')],
  ['/pageB/componentPage/selectKw/selectKw', () => import('@/kw/pickers/LocationSpread.vue')],
  ['/pageB/componentPage/treePage/treePage', () => import('@/kw/pickers/TreePicker.vue')],
  ['/pageB/goods/add-goods/add-goods', () => import('@/kw/goods/form/GoodsForm.vue')],
  ['/pageB/goods/filter/filter', () => import('@/kw/goods/filter/GoodsFilterPicker.vue')],
  ['/pageB/dw/dw', () => import('@/kw/partners/list/PartnerList.vue')],
  ['/pageB/project/project', () => import('@/kw/pickers/ProjectPicker.vue')],
  ['/pageD/historySearch/historySearch', () => import('@/kw/pickers/SearchHistory.vue')],
]

// Requests that were ended on purpose reject with RequestEnded. They are kept out of the console
// here, as in errorHandler below, while other errors stay visible.
window.addEventListener('unhandledrejection', (event) => {
  if (event.reason instanceof RequestEnded) event.preventDefault()
})

/**
 * Settings and navigation must be ready before the app is mounted. The title comes last, because
 * the tests take it as the sign that they can begin.
 */
async function start(): Promise<void> {
  await loadSettings()
  await startNavigation({
    routes: screens.map(([path, screen]) => ({ path, title: '', screen })),
    firstScreen: () => '/form',
    dialogs: { top: topDialog, dismiss: dismissTopDialog },
  })
  const app = createApp(App)
  app.config.errorHandler = (error) => {
    if (!(error instanceof RequestEnded)) console.error(error)
  }
  app.mount('#app')
  await login({ companyName: '示例仓储', userName: 'admin', password: 'quillstock' })
  document.title = 'signed in'
}

void start()
