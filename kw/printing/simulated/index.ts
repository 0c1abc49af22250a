/*
 * Plays a few Bluetooth printers, good and faulty, so that printing can be tried without a device.
 * A client finds them by searching, connects and writes to a channel; the bytes go to the
 * printer's own PrinterMemory, and ejected labels gather in one tray, shown when no more have come
 * for a while. Memory and counts outlive a disconnection, so a label that was cut off must be
 * filled up after connecting again.
 */
import { shallowReactive } from 'vue'
import { t } from '@/kw/locale'
import type { NearbyDevice, Radio } from '@/platform/bluetooth'
import { showOverlay } from '@/platform/feedback'
import { rememberScreen } from '@/platform/navigation'
import type { DotPicture } from '../dots'
import PaperTray from './PaperTray.vue'
import { PrinterMemory } from './printerMemory'

interface Behaviour {
  name?: string
  isOff?: boolean
  isDeaf?: boolean
  /** Falls silent in the middle of each label. */
  isStuck?: boolean
  /** Vanishes once, when it has taken half of this label. */
  vanishesAt?: number
}

const LABEL_MS = 300
const FOUND_MS = 250
/** A printer that has been still for so long has finished. */
const REST_MS = 800

const tray = shallowReactive<DotPicture[]>([])
let resting: ReturnType<typeof setTimeout> | undefined
let isTrayShown = false

function eject(label: DotPicture): void {
  tray.push(label)
  clearTimeout(resting)
  // Each label starts the wait anew, so a quick run of copies is shown together. The screen is
  // remembered now, for the user may have left it by then.
  resting = setTimeout(showTray, REST_MS, rememberScreen())
}

async function showTray(isStillHere: () => boolean): Promise<void> {
  // The open tray has the same reactive list and gets new labels through it.
  if (isTrayShown) return
  isTrayShown = true
  if (isStillHere()) await showOverlay(PaperTray, { labels: tray })
  isTrayShown = false
  tray.length = 0
}

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

function simulate(id: string, { name, isOff, isDeaf, isStuck, vanishesAt }: Behaviour): NearbyDevice {
  let isConnected = false
  let labels = 0
  let taken = 0
  const memory = new PrinterMemory((label) => {
    labels += 1
    taken = 0
    eject(label)
  })
  const write = async (bytes: Uint8Array) => {
    if (!isConnected) throw new Error('Not connected')
    taken += bytes.length
    // Counted since the last label came out. One of 77 by 30 mm has 77 * 240 = 18480 bytes of
    // dots, so this falls inside its picture.
    const isAmidLabel = taken > 2000
    if (isStuck && isAmidLabel) return new Promise<void>(() => undefined)
    if (labels + 1 === vanishesAt && isAmidLabel) {
      vanishesAt = undefined
      isConnected = false
      throw new Error('Gone')
    }
    const before = labels
    memory.take(bytes)
    // Only a write that completes a label waits for the paper.
    if (labels > before) await pause(LABEL_MS)
  }
  return {
    id,
    get name() { return name && t(name) },
    isConnected: () => isConnected,
    async connect() {
      await pause(FOUND_MS)
      if (isOff) throw new Error('Out of reach')
      isConnected = true
      return [
        { id: '180f', channels: async () => [{ id: '2a19', isWritable: false, write }] },
        { id: 'ff00', channels: async () => [{ id: 'ff01', isWritable: false, write }, { id: 'ff02', isWritable: !isDeaf, write }] },
      ]
    },
    disconnect() {
      isConnected = false
    },
  }
}

const devices = [
  simulate('01', { name: '模拟打印机' }),
  simulate('02', { name: '模拟打印机（第2张中途断开）', vanishesAt: 2 }),
  simulate('03', { name: '模拟打印机（没有响应）', isStuck: true }),
  simulate('04', { name: '模拟打印机（已关机）', isOff: true }),
  simulate('05', { name: '模拟耳机（不能打印）', isDeaf: true }),
  simulate('06', {}),
]

/** Stands in for the Bluetooth of a phone: like there, devices are reported again and again, those without a name too. */
export const simulatedRadio: Radio = {
  async search(found, signal) {
    // Six devices at 250 ms each: the same one is reported again after 1.5 seconds.
    for (let heard = 0; !signal.aborted; heard += 1) {
      found(devices[heard % devices.length]!)
      await pause(FOUND_MS)
    }
    return undefined
  },
}
