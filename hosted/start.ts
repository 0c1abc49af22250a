import { createApp } from 'vue'
import { reportFault, watchFaults } from '@/kw/api/faults'
import { dismissTopDialog, topDialog } from '@/platform/feedback'
import { expectHostCalls } from '@/platform/hostBridge'
import { type Route, startNavigation } from '@/platform/navigation'
import { watchTypedCodes } from '@/platform/scanner/typedCodes'
import { keepTextsCurrent } from '@/platform/translatedPages'
import { followVisibleHeight } from '@/platform/visibleHeight'
import App from './App.vue'
import { chooseFrontEnd, frontEnd, type FrontEndName } from './frontEnd'
import { receiveUserInfo } from './hostUserInfo'
import '@/kw/styles.css'

/** Starts a front end that a host app shows in a web view of its own, and drives through functions by name. */
export async function startFrontEnd(name: FrontEndName, routes: Route[]): Promise<void> {
  watchFaults()
  chooseFrontEnd(name)
  followVisibleHeight()
  keepTextsCurrent()
  await startNavigation({ routes, firstScreen: () => '/', dialogs: { top: topDialog, dismiss: dismissTopDialog } })

  expectHostCalls(frontEnd.hostCalls)
  receiveUserInfo()
  watchTypedCodes()

  const app = createApp(App)
  app.config.errorHandler = reportFault
  app.mount('#app')
}
