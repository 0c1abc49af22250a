/*
 * Runs webBluetooth against a stubbed navigator, so no browser window or real radio is needed.
 * Each test sets what requestDevice answers, calls search, and follows the device it gets through
 * connect, channels and write where there is one. The stub objects are shared by the tests and put
 * back before each of them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { RadioOff, webBluetooth } from './bluetooth'

const radio = { getAvailability: vi.fn(), requestDevice: vi.fn() }
const tap = { isActive: true }
/**
 * The browser's window does the finding, so the callback and the signal are there only to satisfy
 * the Radio interface.
 */
const search = () => webBluetooth(['ff00']).search(() => undefined, new AbortController().signal)

// One test leaves the radio unavailable and another turns the tap off, so both are set again. The
// reset also drops recorded calls, on which the check that no window was opened relies.
beforeEach(() => {
  vi.stubGlobal('navigator', { bluetooth: radio, userActivation: tap })
  tap.isActive = true
  radio.getAvailability.mockResolvedValue(true)
  radio.requestDevice.mockReset()
})

it('gives the device that was chosen in the window of the browser, with what can be written to', async () => {
  const characteristic = { uuid: 'ff02', properties: { write: true }, writeValueWithResponse: vi.fn() }
  const server = { getPrimaryServices: async () => [{ uuid: 'ff00', getCharacteristics: async () => [characteristic] }] }
  radio.requestDevice.mockResolvedValue({ id: '1', name: 'P1', gatt: { connected: false, connect: async () => server } })
  const device = (await search())!
  // All devices are offered, but the service must be named here, or the browser would refuse
  // access to it after connecting.
  expect(radio.requestDevice).toHaveBeenCalledWith({ acceptAllDevices: true, optionalServices: ['ff00'] })
  const [service] = await device.connect()
  const [channel] = await service!.channels()
  await channel!.write(new Uint8Array([7]))
  expect(channel).toMatchObject({ id: 'ff02', isWritable: true })
  expect(characteristic.writeValueWithResponse).toHaveBeenCalledWith(new Uint8Array([7]))
})

it('takes what has no services, and services in which nothing lies, for empty', async () => {
  // A function rather than one rejected promise: the rejection arises only when the code under
  // test calls it and is there to catch it.
  const nothing = () => Promise.reject(new DOMException('None', 'NotFoundError'))
  const getPrimaryServices = vi.fn(nothing)
  radio.requestDevice.mockResolvedValue({ id: '1', gatt: { connect: async () => ({ getPrimaryServices }) } })
  const device = (await search())!
  expect(await device.connect()).toEqual([])
  // The same device is connected again, now with one service whose characteristics are missing, so
  // the empty answer comes from channels and no longer from connect.
  getPrimaryServices.mockResolvedValue([{ uuid: '18f0', getCharacteristics: nothing }] as never)
  expect(await (await device.connect())[0]!.channels()).toEqual([])
})

it('tells a closed window from a radio that is off or forbidden', async () => {
  radio.requestDevice.mockRejectedValueOnce(new DOMException('Closed', 'NotFoundError'))
  expect(await search()).toBeUndefined()
  // Only NotFoundError counts as an empty answer; orNone throws every other error on to the
  // caller.
  radio.requestDevice.mockRejectedValueOnce(new DOMException('Forbidden', 'SecurityError'))
  await expect(search()).rejects.toThrow('Forbidden')
  // This ends before requestDevice is reached, which has no answer prepared any more.
  radio.getAvailability.mockResolvedValue(false)
  await expect(search()).rejects.toThrow(RadioOff)
})

it('opens no window where nobody has tapped', async () => {
  tap.isActive = false
  expect(await search()).toBeUndefined()
  expect(radio.requestDevice).not.toHaveBeenCalled()
})
