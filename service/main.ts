/*
 * Starts the service as an HTTP server, set up from environment variables and the settings that
 * the client also reads. Each request goes to `service.handle`; once the port is open, the console
 * tells where to go.
 */
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { Settings } from '@/kw/api/settings'
import { createService } from './server'
import { sharedLink } from './sharedLink'

const { PORT, CLIENT_PORT, FRONT_END = 'kw', SESSION_KEY } = process.env
/**
 * Unset, empty, zero or non-numeric values all fall back to 8080.
 */
const port = Number(PORT) || 8080
/**
 * Resolved against this module, so the working directory does not matter.
 */
const settings = JSON.parse(readFileSync(new URL('../kw/public/settings.json', import.meta.url), 'utf8')) as Settings
const service = createService({ settings, sessionKey: SESSION_KEY })

const server = createServer((req, res) => service.handle(req, res))
// A port in use is reported here rather than thrown by `listen`.
server.on('error', (error: NodeJS.ErrnoException) => {
  console.error(error.code === 'EADDRINUSE' ? `Port ${port} is taken: set PORT to another one` : error.message)
  process.exit(1)
})
server.listen(port, () => {
  // In development the client has a server of its own, which asks this one.
  const address = `http://localhost:${CLIENT_PORT ?? port}`
  // Inside a host app the sign-in hint and the shared link are left out.
  if (FRONT_END !== 'kw') {
    console.log(`Quillstock in a host app: ${address}/host/?frontEnd=${FRONT_END}`)
    return
  }
  console.log(`Quillstock: ${address}/`)
  console.log('Sign in with company 示例仓储, user admin, password quillstock')
  console.log(`A shared document: ${sharedLink(service, service.world.stockDocuments.at(-1)!, address)}`)
})
