import { spawn } from 'node:child_process'
import { installPackages, programOf, root } from './packages.mjs'

installPackages()
const port = Number(process.env.PORT ?? 8080)
const servicePort = String(port + 1)
const commands = [
  ['tsx', ['watch', 'service/main.ts'], { PORT: servicePort }],
  ['vite', ['--port', String(port), '--host'], { SERVICE_PORT: servicePort }],
]
const children = commands.map(([command, args, env]) => spawn(
  process.execPath,
  [programOf(command), ...args],
  { cwd: root, stdio: 'inherit', env: { ...process.env, ...env } },
))
for (const child of children) child.on('exit', () => children.forEach((other) => other.kill()))
