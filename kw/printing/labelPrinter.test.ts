/*
 * Runs the printer client against a device made here, whose channels pass bytes to a PrinterMemory
 * that reads them as a label printer would. Labels it ejects land in `printed`, to be compared
 * with the picture that was sent. `fate` can refuse or hold up a write, and `writes` keeps the
 * size of each that got through, the trial write on connecting included. The tests share all
 * three, which are set anew before each.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Channel, NearbyDevice } from '@/platform/bluetooth'
import { readStored } from '@/platform/storage'
import { blacken, blankPicture, type DotPicture, isBlack } from './dots'
import { labelCommands } from './labelCommands'
import { choosePrinter, chosenPrinter, LabelPrinter, NotWritable } from './labelPrinter'
import { PrinterMemory } from './simulated/printerMemory'

let printed: DotPicture[]
let writes: number[]
/** What the radio makes of a write. */
let fate: (bytes: number) => Promise<void>

function device(channels: Record<string, Partial<Channel>[]> = { a: [{ id: 'a1' }], b: [{ id: 'b1' }, { id: 'b2', isWritable: true }] }) {
  const memory = new PrinterMemory((label) => printed.push(label))
  let isConnected = false
  const write = async (bytes: Uint8Array) => {
    // A write that fails here reaches neither the list nor the memory, so the printer has exactly
    // the bytes that were acknowledged.
    await fate(bytes.length)
    writes.push(bytes.length)
    memory.take(bytes)
  }
  return {
    id: 'P1', name: 'P1 printer', isConnected: () => isConnected,
    async connect() {
      isConnected = true
      return Object.entries(channels).map(([id, list]) => ({
        id, channels: async () => list.map((channel) => ({ id: '', isWritable: false, write, ...channel })),
      }))
    },
    disconnect() {
      isConnected = false
    },
  } satisfies NearbyDevice
}

/** A frame whose bytes hold the signs that end a command. */
function page(width = 100, height = 40): DotPicture {
  const picture = blankPicture(width, height)
  for (let x = 0; x < width; x += 1) [0, height - 1].forEach((y) => blacken(picture, x, y))
  // Row 4 of a page 13 bytes wide gets two line ends among its dots: a reader that looked for
  // commands there would lose the rest of the picture.
  picture.rows.set([13, 10, 13, 10], 60)
  return picture
}

beforeEach(() => {
  printed = []
  writes = []
  fate = async () => undefined
  // The printers known by their id outlive this, so a later P1 is still the one that the first
  // test connected.
  chosenPrinter.value = undefined
})
afterEach(() => vi.useRealTimers())

it('prints the page through the first channel that takes something', async () => {
  await choosePrinter(device())
  expect(readStored('BluetoothPrint')).toEqual({ writeCharaterId: 'b2', deviceId: 'P1', printer: 'P1 printer', writeServiceId: 'b' })
  await chosenPrinter.value!.print(labelCommands(page()))
  expect(printed).toEqual([page()])
})

it.each([[512, 180], [100, 20]])('writes to a printer that takes %i bytes at once %i of them', async (most, size) => {
  fate = async (bytes) => {
    if (bytes > most) throw new Error('Too long')
  }
  const printer = new LabelPrinter(device())
  await printer.connect()
  // Drops the trial write, which told the printer how much fits.
  writes = []
  await printer.print(new Uint8Array(2 * size + 5))
  expect(writes).toEqual([size, size, 5])
})

it.each([[2, 16], [-1.5, -12], [0, 0], [0.3, 2]])('moves the print by %d mm, which are %i dots', async (offset, dots) => {
  const printer = new LabelPrinter(device())
  await printer.print(labelCommands(page(), offset))
  // In the last column only the first and the last row are black. Moved down by 16, the first is
  // found at 16; moved up by 12, it is cut off and the last appears at 39 - 12 = 27.
  const first = Array.from({ length: 40 }, (_, y) => y).findIndex((y) => isBlack(printed[0]!, 99, y))
  expect(first).toBe(dots >= 0 ? dots : 39 + dots)
})

it('refuses a device that takes nothing', async () => {
  // A new id, because a P1 known from before would be connected already and not be searched for
  // channels.
  await expect(choosePrinter({ ...device({ a: [{ id: 'a1' }], b: [] }), id: 'P3' })).rejects.toThrow(NotWritable)
  expect(chosenPrinter.value).toBeUndefined()
})

it('prints a label whole after another one was cut off', async () => {
  const printer = new LabelPrinter(device())
  await printer.connect()
  fate = async () => {
    // The trial write and two pieces of 180 got through. Of 590 bytes 230 are still awaited, and
    // as many bytes of empty lines fill up the picture before the next label.
    if (writes.length === 3) throw new Error('Gone')
  }
  await expect(printer.print(labelCommands(page()))).rejects.toThrow('Gone')
  expect(printer.device.isConnected()).toBe(false)
  fate = async () => undefined
  await printer.print(labelCommands(page()))
  expect(printed).toEqual([page()])
})

it('prints one document after the other', async () => {
  const printer = new LabelPrinter(device())
  await Promise.all([page(), page(80)].map((picture) => printer.print(labelCommands(picture))))
  expect(printed).toEqual([page(), page(80)])
})

it('goes on whole with a printer that was given up for another in the middle of a label', async () => {
  const [first, other] = [device(), { ...device(), id: 'P2' }]
  await choosePrinter(first)
  fate = async () => {
    if (writes.length === 3) throw new Error('Gone')
  }
  await expect(chosenPrinter.value!.print(labelCommands(page()))).rejects.toThrow('Gone')
  fate = async () => undefined
  await choosePrinter(other)
  await choosePrinter(first)
  await chosenPrinter.value!.print(labelCommands(page()))
  expect(printed).toEqual([page()])
})

it('gives up a printer that does not answer', async () => {
  vi.useFakeTimers()
  const printer = new LabelPrinter(device())
  await printer.connect()
  fate = () => new Promise(() => undefined)
  // Awaited only after the clock has moved, as nothing else ends this write.
  const end = expect(printer.print(labelCommands(page()))).rejects.toThrow()
  await vi.advanceTimersByTimeAsync(10_000)
  await end
  expect(printer.device.isConnected()).toBe(false)
})
