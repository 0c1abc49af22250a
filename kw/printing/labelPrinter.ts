import { shallowRef } from 'vue'
import { settings } from '@/kw/api/settings'
import type { Channel, NearbyDevice } from '@/platform/bluetooth'
import { store } from '@/platform/storage'

/** A device that takes nothing from us. */
export class NotWritable extends Error {}

/** Nobody waits longer for a device that may have been switched off. */
const PATIENCE_MS = 10_000

/** What every printer takes at once. */
const FEW_BYTES = 20

/** Do nothing as commands, and no harm as part of a picture. */
function emptyLines(bytes: number): Uint8Array<ArrayBuffer> {
  return new TextEncoder().encode('\r\n'.repeat(Math.ceil(bytes / 2)))
}

export class LabelPrinter {
  #channel: Channel | undefined
  #bytesPerWrite: number | undefined
  /** So many bytes the printer still takes for the rest of a label that was interrupted. */
  #awaited = 0
  #last: Promise<unknown> = Promise.resolve()

  constructor(readonly device: NearbyDevice) {}

  get name(): string {
    return this.device.name ?? this.device.id
  }

  /** Also connects again with a printer that was gone. */
  async connect(): Promise<void> {
    if (this.#channel && this.device.isConnected()) return
    const { service, channel } = await inTime(findChannel(this.device), this.device)
    this.#channel = channel
    this.#bytesPerWrite ??= await this.#measure(channel)
    store('BluetoothPrint', {
      writeCharaterId: channel.id, deviceId: this.device.id, printer: this.name, writeServiceId: service,
    })
  }

  /** Ends when the printer has all of it. Another document may still be printing: labels come out one after the other. */
  print(label: Uint8Array<ArrayBuffer>): Promise<void> {
    const end = this.#last.then(() => this.#write(label))
    this.#last = end.catch(() => undefined)
    return end
  }

  async #write(label: Uint8Array<ArrayBuffer>): Promise<void> {
    await this.connect()
    await this.#send(emptyLines(this.#awaited))
    await this.#send(label)
  }

  /** Most printers take far more than they have to, and then are several times as fast. */
  async #measure(channel: Channel): Promise<number> {
    const wanted = settings.printerWriteBytes
    const isTaken = channel.write(emptyLines(wanted)).then(() => true, () => false)
    return await inTime(isTaken, this.device) ? wanted : FEW_BYTES
  }

  async #send(bytes: Uint8Array<ArrayBuffer>): Promise<void> {
    const size = this.#bytesPerWrite!
    for (let start = 0; start < bytes.length; start += size) {
      this.#awaited = bytes.length - start
      await inTime(this.#channel!.write(bytes.slice(start, start + size)), this.device)
    }
    this.#awaited = 0
  }
}

/** Stays chosen as long as the client runs. */
export const chosenPrinter = shallowRef<LabelPrinter>()

/** One that was given up for another still waits for the rest of its label when somebody comes back to it. */
const known = new Map<string, LabelPrinter>()

/** Fails when the device cannot be reached, or cannot print. */
export async function choosePrinter(device: NearbyDevice): Promise<void> {
  const printer = known.get(device.id) ?? new LabelPrinter(device)
  await printer.connect()
  known.set(device.id, printer)
  chosenPrinter.value = printer
}

/** The first that can be written to, service by service. */
async function findChannel(device: NearbyDevice): Promise<{ service: string, channel: Channel }> {
  for (const service of await device.connect()) {
    const channel = (await service.channels()).find(({ isWritable }) => isWritable)
    if (channel) return { service: service.id, channel }
  }
  throw new NotWritable()
}

/** Lets go of a device that fails or does not answer: the next attempt begins anew. */
async function inTime<T>(work: Promise<T>, device: NearbyDevice): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('No answer')), PATIENCE_MS)
  })
  try {
    return await Promise.race([work, end])
  } catch (error) {
    device.disconnect()
    throw error
  } finally {
    clearTimeout(timer)
  }
}
