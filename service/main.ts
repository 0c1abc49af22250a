import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { Settings } from '@/kw/api/settings'
import { createService } from './server'
import { sharedLink } from './sharedLink'

const port = Number(process.env.PORT) || 8080
const settings = JSON.parse(readFileSync(new URL('../kw/public/settings.json', import.meta.url), 'utf8')) as Settings
const service = createService({ settings })

const server = createServer((req, res) => service.handle(req, res))
server.on('error', (error: NodeJS.ErrnoException) => {
  console.error(error.code === 'EADDRINUSE' ? `Port ${port} is taken: set PORT to another one` : error.message)
  process.exit(1)
})
server.listen(port, () => {
  // In development the client has a server of its own, which asks this one.
  const address = `http://localhost:${process.env.CLIENT_PORT ?? port}`
  console.log(`Quillstock: ${address}/`)
  console.log('Sign in with company 示例仓储, user admin, password quillstock')
  console.log(`A shared document: ${sharedLink(service, service.world.stockDocuments.at(-1)!, address)}`)
})
