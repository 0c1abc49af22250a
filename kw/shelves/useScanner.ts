import { type HostChoice, parseHostText } from '@/kw/components/hostChoices'
import { scanText } from '@/kw/components/scanText'
import { t } from '@/kw/locale'
import { showToast } from '@/platform/feedback'
import { AppMethod, hostOffers, publishToHost } from '@/platform/hostBridge'
import { rememberScreen } from '@/platform/navigation'

type Take = (code: string) => void

export interface Scanner {
  scan: (take: Take) => Promise<void>
  /** For what the scan key of a host app reads without being asked. */
  listen: (take: Take) => void
}

/**
 * Scans with the host app where there is one, otherwise with the camera. A host answers when it likes; whoever has asked
 * or listened last gets the answer, while this screen is on top.
 */
export function useScanner(): Scanner {
  let take: Take = () => undefined
  let isHere = () => false

  publishToHost({
    getType: (choice: unknown) => hear(choice as HostChoice),
    getTypeIos: (text: string) => hear(parseHostText<HostChoice>(text)),
  })

  function hear(choice: HostChoice | undefined): void {
    if (!isHere()) return
    const code = String(choice?.name ?? '')
    if (code) take(code)
    else void showToast(t('未识别到内容'))
  }

  function listen(listener: Take): void {
    take = listener
    isHere = rememberScreen()
  }

  async function scan(asked: Take): Promise<void> {
    listen(asked)
    if (hostOffers('scanCode')) return AppMethod('scanCode')
    const code = await scanText()
    if (code && isHere()) take(code)
  }

  return { scan, listen }
}
