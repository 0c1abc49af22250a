import { askForScan, hearChoices, type HostChoice } from '@/kw/components/hostChoices'
import { t } from '@/kw/locale'
import { showToast } from '@/platform/feedback'
import { rememberScreen } from '@/platform/navigation'

type Take = (code: string) => void

export interface Scanner {
  scan: (take: Take) => void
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

  hearChoices((choice?: HostChoice) => hear(String(choice?.name ?? '')))
  const ask = askForScan(hear)

  function hear(code: string): void {
    if (!isHere()) return
    if (code) take(code)
    else void showToast(t('未识别到内容'))
  }

  function listen(listener: Take): void {
    take = listener
    isHere = rememberScreen()
  }

  function scan(asked: Take): void {
    listen(asked)
    ask()
  }

  return { scan, listen }
}
