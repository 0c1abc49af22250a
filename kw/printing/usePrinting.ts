import { computed, onBeforeUnmount, ref } from 'vue'
import { t } from '@/kw/locale'
import { tell } from '@/kw/locale/dialogs'
import { showChoice, showToast } from '@/platform/feedback'
import { useDraft } from '@/platform/navigation'
import type { DotPicture } from './dots'
import { labelCommands } from './labelCommands'
import { chosenPrinter, type LabelPrinter } from './labelPrinter'
import { defaultSize, type PaperSize } from './paperSize'
import { PrintJob } from './printJob'

/** What the printer settings ask for. */
interface PrintOrder {
  copies: number
  /** In millimetres; downwards. */
  offset: number
  /** For documents without a size of their own. */
  size: PaperSize
}

declare module '@/platform/navigation' {
  interface Answers {
    printOrder: [order: PrintOrder]
  }
}

/** Prints on the chosen printer. What has not come out waits for the next time. */
export function usePrinting() {
  const latest = ref(new PrintJob(0, 0, defaultSize))
  const isPrinting = ref(false)
  if (useDraft('job', latest, { isEntry: false })) latest.value = PrintJob.from(latest.value)
  onBeforeUnmount(stop)

  function stop(): void {
    latest.value.isStopped = true
  }

  /** `draw` gives each page in the size of the labels: what is left of a job has its own. */
  async function print(
    count: number, draw: (size: PaperSize) => (page: number) => DotPicture, { copies, offset, size }: PrintOrder,
  ): Promise<void> {
    const anew = new PrintJob(count, copies, size)
    const current = latest.value.isUnfinished ? await goOnWith(latest.value, anew) : anew
    if (!current) return
    const pageAt = draw(current.size)
    current.isStopped = false
    latest.value = current
    isPrinting.value = true
    const failure = await carryOut(latest.value, chosenPrinter.value!, (page) => labelCommands(pageAt(page), offset))
    isPrinting.value = false
    if (failure) await tell(failure)
  }

  return { job: computed(() => isPrinting.value ? latest.value : undefined), print, stop }
}

/** Labels that have come out come again only where somebody says so. */
async function goOnWith(unfinished: PrintJob, anew: PrintJob): Promise<PrintJob | undefined> {
  const goesOn = await showChoice({
    title: t('提示'),
    content: `${t('上次没有打印完，还剩')} ${unfinished.total - unfinished.done} / ${unfinished.total}`,
    confirmText: t('接着打印'),
    cancelText: t('重新打印'),
    showCancel: true,
  })
  return goesOn === undefined ? undefined : goesOn ? unfinished : anew
}

/** Gives what has gone wrong. */
async function carryOut(
  job: PrintJob, printer: LabelPrinter, commands: (page: number) => Uint8Array<ArrayBuffer>,
): Promise<string | undefined> {
  try {
    await printer.connect()
  } catch {
    return '连接不上打印机，请检查是否已开机并在手机旁边'
  }
  try {
    await job.run((page) => printer.print(commands(page)), () => {
      void showToast(`${t('已打印第')}${job.copies}${t('张成功')}`, 1000)
    })
    return undefined
  } catch {
    const page = job.pages > 1 ? `${t('第')}${job.page + 1}${t('页，')}` : ''
    return `${page}${t('打印第')}${job.copy}${t('张失败')}${t('，请检查打印机后再打印')}`
  }
}
