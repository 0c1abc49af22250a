/** Devices near the phone, through the browser or through whatever else can reach some. */
export interface Radio {
  /**
   * Reports what it finds until the signal says stop, some devices more than once. Where the browser has a window of its
   * own for that, it ends with the device that was chosen there.
   */
  search: (found: (device: NearbyDevice) => void, signal: AbortSignal) => Promise<NearbyDevice | undefined>
}

export interface NearbyDevice {
  id: string
  name?: string
  isConnected: () => boolean
  /** Also for a device that has gone meanwhile. */
  connect: () => Promise<DeviceService[]>
  disconnect: () => void
}

interface DeviceService {
  id: string
  channels: () => Promise<Channel[]>
}

/** What the radio calls a characteristic. */
export interface Channel {
  id: string
  /** Takes bytes, and says when it has them. */
  isWritable: boolean
  write: (bytes: Uint8Array<ArrayBuffer>) => Promise<void>
}

/** The phone has no Bluetooth, or it is switched off. */
export class RadioOff extends Error {}

export function hasWebBluetooth(): boolean {
  return 'bluetooth' in navigator
}

/** The browser lets a page reach only services that it has named before. */
export function webBluetooth(services: string[]): Radio {
  return {
    async search() {
      // Its window opens only after a tap: somebody who has come another way finds a button.
      if (!navigator.userActivation.isActive) return undefined
      if (!await navigator.bluetooth.getAvailability()) throw new RadioOff()
      const choice = navigator.bluetooth.requestDevice({ acceptAllDevices: true, optionalServices: services })
      const [device] = await orNone(choice.then((chosen) => [chosen]))
      return device && nearby(device)
    },
  }
}

function nearby(device: BluetoothDevice): NearbyDevice {
  const gatt = device.gatt!
  return {
    id: device.id,
    name: device.name,
    isConnected: () => gatt.connected,
    async connect() {
      const server = await gatt.connect()
      const services = await orNone(server.getPrimaryServices())
      return services.map((service) => ({
        id: service.uuid,
        channels: async () => (await orNone(service.getCharacteristics())).map((characteristic) => ({
          id: characteristic.uuid,
          isWritable: characteristic.properties.write,
          write: (bytes) => characteristic.writeValueWithResponse(bytes),
        })),
      }))
    },
    disconnect: () => gatt.disconnect(),
  }
}

/** Where browsers find nothing, or nobody has chosen anything, they fail. */
async function orNone<T>(found: Promise<T[]>): Promise<T[]> {
  try {
    return await found
  } catch (error) {
    if ((error as DOMException).name === 'NotFoundError') return []
    throw error
  }
}
