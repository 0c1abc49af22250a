import { endWithNpm, insistOnFreePort } from './serving.mjs'

endWithNpm()
await insistOnFreePort(Number(process.env.PORT) || 8080)
await import('./build.mjs')
// In this process, so that whoever ends it ends the service.
const { register } = await import('tsx/esm/api')
register()
await import('../service/main.ts')
