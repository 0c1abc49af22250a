import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { Settings } from '@/kw/api/settings'
import { createService } from './server'
import { sharedLink } from './sharedLink'

const port = Number(process.env.PORT) || 8080
const settings = JSON.parse(readFileSync(new URL('../kw/public/settings.json', import.meta.url), 'utf8')) as Settings
const service = createService({ settings, goods: Number(process.env.CATALOGUE) || undefined })

createServer((req, res) => service.handle(req, res)).listen(port, () => {
  console.log(`Quillstock: http://localhost:${port}/`)
  console.log('Sign in with company 示例仓储, user admin, password quillstock')
  console.log(`A shared document: ${sharedLink(service, service.world.stockDocuments.at(-1)!, `http://localhost:${port}`)}`)
})
