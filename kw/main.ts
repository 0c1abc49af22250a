import { createApp } from 'vue'
import { reportFault, watchFaults } from '@/kw/api/faults'
import { accountOf, readSession } from '@/kw/api/session'
import { loadSettings } from '@/kw/api/settings'
import { withQuery } from '@/kw/api/withQuery'
import { dismissTopDialog, topDialog } from '@/platform/feedback'
import { parseAddress, parseTexts, startNavigation } from '@/platform/navigation'
import { watchTypedCodes } from '@/platform/scanner/typedCodes'
import { setTranslator } from '@/platform/translate'
import { keepTextsCurrent } from '@/platform/translatedPages'
import { followVisibleHeight } from '@/platform/visibleHeight'
import { knowScreens, mayBeLinked, sharedViewIn } from './access'
import App from './App.vue'
import { firstScreen, launch } from './application'
import { askFirstQuestions } from './firstQuestions'
import { t } from './locale'
import { ask } from './locale/dialogs'
import { routes } from './routes'
import { invitationInLink } from './sign-in/launchQuery'
import './styles.css'

declare global {
  interface Window {
    /** Begun by the index page, before this script has arrived. */
    settingsRequest?: Promise<Response>
  }
}

watchFaults()

async function start(): Promise<void> {
  followVisibleHeight()
  keepTextsCurrent()
  setTranslator(t)
  await loadSettings(window.settingsRequest)
  const { search, hash } = window.location
  // The link of an invitation's QR code names no screen: it is meant for the first one, and only until that has opened.
  if (search && !hash) {
    const texts = { ...parseTexts(search), jsondata: invitationInLink(search) || undefined }
    window.history.replaceState(null, '', withQuery('#/pages/empty/empty', texts))
  }
  await launch({ ...parseTexts(search), ...parseAddress(hash).texts })
  knowScreens(routes)
  await startNavigation({
    routes,
    firstScreen,
    mayBeLinked,
    expects: askFirstQuestions,
    owner: () => accountOf(readSession()),
    mayClose: (way) => way === 'link'
      ? ask('打开此链接会关闭正在填写的内容，是否打开？', '打开')
      : ask('之前还有正在填写的内容，离开后不会保留，是否离开？', '离开'),
    sessionIn: sharedViewIn,
    dialogs: { top: topDialog, dismiss: dismissTopDialog },
  })
  watchTypedCodes()

  const app = createApp(App)
  app.config.errorHandler = reportFault
  app.mount('#app')
}

start().catch((error: unknown) => {
  console.error(error)
  // Without its settings the client can do nothing: the entry screen of the index page stays, and offers another try.
  document.getElementById('retry')?.removeAttribute('hidden')
})
