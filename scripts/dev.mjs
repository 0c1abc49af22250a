import { spawn } from 'node:child_process'
import { installPackages, programOf, root } from './packages.mjs'

installPackages()
const port = Number(process.env.PORT ?? 8080)
const servicePort = String(port + 1)
const commands = [
  ['tsx', ['watch', '--clear-screen=false', 'service/main.ts'], { PORT: servicePort, CLIENT_PORT: String(port) }],
  ['vite', ['--port', String(port), '--host', '--logLevel', 'warn'], { SERVICE_PORT: servicePort }],
]
const children = commands.map(([command, args, env]) => spawn(
  process.execPath,
  [programOf(command), ...args],
  { cwd: root, stdio: 'inherit', env: { ...process.env, ...env } },
))
const stop = () => children.forEach((child) => child.kill())
for (const child of children) child.on('exit', stop)
process.on('SIGTERM', stop)
