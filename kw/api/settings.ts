/** What differs from one deployment to the next: the file `settings.json` beside the index page. */
export interface Settings {
  /** The service's central address: sign-in, uploads and everything that is sent without a session. */
  baseUrl: string
  /** Root of the picture storage, ending in "/". */
  imageUrl: string
  /** Where the QR codes of invitations lead: this client, or what opens it with the code. */
  invitationUrl: string
  /** Appended to a password before it is digested; the server uses the same. */
  passwordSalt: string
  /** Servers that a shared document link may name, with their subdomains; an empty list allows all. */
  sharedViewHosts: string[]
  /** Put before a one-time code or key before both are digested as its proof. */
  signSalt: string
  /** Where people try the system before they register. */
  trialAccount: { companyName: string, userName: string, password: string }
  /** User name of the first administrator of a company that registers with an SMS code. */
  registrationAdministrator: string
  /** RSA key, DER as Base64, that encrypts `smsSignText` for each request of an SMS code. */
  smsPublicKey: string
  smsSignText: string
  /** The help site; empty without one. */
  helpUrl: string
  /** Phone number of the service's hot-line. */
  hotline: string
  /** How people reach the provider of the service: two WeChat names, two phone numbers, e-mail, web site. */
  customerService: Record<'preSales' | 'afterSales' | 'telephone' | 'emergency' | 'email' | 'website', string>
  privacyUrl: string
  /** Root of the web front end that serves the statistics boards. */
  boardUrl: string
  /** Bluetooth services that label printers offer: a browser reaches no others. */
  printerServices: string[]
  /** How much is written to a label printer at once; those that refuse it get 20 bytes. */
  printerWriteBytes: number
  /** In place of real printers, some that only show what they print. */
  simulatedPrinters: boolean
}

export const settings: Settings = {
  baseUrl: '',
  imageUrl: '',
  invitationUrl: '',
  passwordSalt: '',
  sharedViewHosts: [],
  signSalt: '',
  trialAccount: { companyName: '', userName: '', password: '' },
  registrationAdministrator: '',
  smsPublicKey: '',
  smsSignText: '',
  helpUrl: '',
  hotline: '',
  customerService: { preSales: '', afterSales: '', telephone: '', emergency: '', email: '', website: '' },
  privacyUrl: '',
  boardUrl: '',
  printerServices: [],
  printerWriteBytes: 180,
  simulatedPrinters: false,
}

/** Reads the settings once at start. The index page may have begun the request before any script ran. */
export async function loadSettings(request: Promise<Response> = fetch('settings.json')): Promise<void> {
  const answer = await request
  if (!answer.ok) throw new Error(`settings.json: HTTP ${answer.status}`)
  Object.assign(settings, await answer.json())
  settings.baseUrl = besideThePage(settings.baseUrl).replace(/\/$/, '')
  settings.imageUrl = besideThePage(settings.imageUrl)
  settings.invitationUrl = besideThePage(settings.invitationUrl)
}

function besideThePage(address: string): string {
  return new URL(address, document.baseURI).href
}
