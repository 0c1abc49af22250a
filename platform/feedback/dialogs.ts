import { shallowReactive, watch } from 'vue'
import { current } from '@/platform/navigation/screen'
import { heldBy } from './loading'
import { dismissTopOverlay, overlays } from './overlays'

export interface ModalOptions {
  title?: string
  content: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  /** It is about no screen, and waits for its answer whatever opens or closes meanwhile. */
  isOfAnyScreen?: boolean
}

export interface ActionSheetOptions {
  title?: string
  /** The position of what is chosen so far, which is marked. */
  current?: number
  cancelText?: string
}

type Dialog = { key: symbol } & Question

type Question = {
  kind: 'modal'
  options: ModalOptions
  answer: (isConfirmed: boolean | undefined) => void
  dismiss: () => void
} | {
  kind: 'sheet'
  items: string[]
  options: ActionSheetOptions
  answer: (index: number | undefined) => void
  dismiss: () => void
}

/** The first one is shown, the others wait for their turn. */
export const dialogs = shallowReactive<Dialog[]>([])

// The answer would be for a screen that nobody sees any more. A message is read over the next one, too.
watch(() => current.screen, () => {
  dialogs.filter(belongsToScreen).forEach(({ dismiss }) => dismiss())
}, { flush: 'sync' })

/**
 * True when confirmed. Back and Escape stand for the cancel button; a message that only has its main button ends
 * the same way however it is closed.
 */
export async function showModal(options: ModalOptions): Promise<boolean> {
  return await showChoice(options) ?? !options.showCancel
}

/** For questions whose second button does something too: nothing when the person answers neither way. */
export function showChoice(options: ModalOptions): Promise<boolean | undefined> {
  return ask((answer) => ({ kind: 'modal', options, answer, dismiss: () => answer(undefined) }))
}

/** The position of the chosen entry; nothing when the person closed the list. */
export function showActionSheet(items: string[], options: ActionSheetOptions = {}): Promise<number | undefined> {
  return ask((answer) => ({ kind: 'sheet', items, options, answer, dismiss: () => answer(undefined) }))
}

/** What lies over all screens and gets the next tap, if anything does. */
export function topDialog(): unknown {
  return dialogs[0]?.key ?? heldBy() ?? overlays.at(-1)?.key
}

/** For the back key: closes what lies over the screens, if anything does. Work that holds them takes the key and stays. */
export function dismissTopDialog(): boolean {
  const dialog = dialogs[0]
  dialog?.dismiss()
  return dialog !== undefined || heldBy() !== undefined || dismissTopOverlay()
}

function belongsToScreen({ kind, options }: Dialog): boolean {
  return kind === 'sheet' || Boolean(options.showCancel) && !options.isOfAnyScreen
}

function ask<T>(describe: (answer: (value: T) => void) => Question): Promise<T> {
  return new Promise((resolve) => {
    const key = Symbol('dialog')
    const question = describe((value) => {
      const place = dialogs.findIndex((dialog) => dialog.key === key)
      if (place >= 0) dialogs.splice(place, 1)
      resolve(value)
    })
    dialogs.push({ key, ...question })
  })
}
