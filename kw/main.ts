import { createApp } from 'vue'
import { RequestEnded } from '@/kw/api/http'
import { loadSettings } from '@/kw/api/settings'
import { dismissTopDialog, isDialogOpen } from '@/platform/feedback'
import { parseAddress, parseTexts, startNavigation } from '@/platform/navigation'
import { setTranslator } from '@/platform/translate'
import App from './App.vue'
import { firstScreen, launch } from './application'
import { t } from './locale'
import { routes } from './routes'
import { invitationInLink } from './sign-in/launchQuery'
import './styles.css'

declare global {
  interface Window {
    /** Begun by the index page, before this script has arrived. */
    settingsRequest?: Promise<Response>
  }
}

window.addEventListener('unhandledrejection', (event) => {
  if (event.reason instanceof RequestEnded) event.preventDefault()
})

async function start(): Promise<void> {
  setTranslator(t)
  await loadSettings(window.settingsRequest)
  const { search, hash } = window.location
  // Phones open the link of an invitation's QR code as an address; after a reload it has long been followed.
  const invitation = hash ? '' : invitationInLink(search)
  launch({ ...parseTexts(search), jsondata: invitation, ...parseAddress(hash).texts })
  startNavigation({ routes, firstScreen, dialogs: { isOpen: isDialogOpen, dismiss: dismissTopDialog } })

  const app = createApp(App)
  app.config.errorHandler = (error) => {
    if (!(error instanceof RequestEnded)) console.error(error)
  }
  app.mount('#app')
}

start().catch((error: unknown) => {
  console.error(error)
  // Without its settings the client can do nothing: the entry screen of the index page stays, and offers another try.
  document.getElementById('retry')?.removeAttribute('hidden')
})
