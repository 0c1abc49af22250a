/*
 * Runs the service and the Vite server side by side for development. Both ports are checked first,
 * so a taken one ends the process before anything is installed or started. When either child exits
 * or a signal arrives, both are stopped.
 */
import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { installPackages, programOf, root } from './packages.mjs'
import { endWithNpm, insistOnFreePort } from './serving.mjs'

endWithNpm()
/**
 * A PORT that is missing, zero or no number gives 8080, and 8081 for the service.
 */
const port = Number(process.env.PORT) || 8080
const servicePort = port + 1
await insistOnFreePort(port)
await insistOnFreePort(servicePort)
installPackages()

const commands = [
  // The service starts anew with each change, and whoever is signed in stays so.
  ['tsx', ['watch', '--clear-screen=false', 'service/main.ts'], { PORT: servicePort, CLIENT_PORT: port, SESSION_KEY: randomUUID() }],
  ['vite', ['--port', port, '--host', '--logLevel', 'warn'], { SERVICE_PORT: servicePort }],
]
const children = commands.map(([command, args, env]) => spawn(
  process.execPath,
  [programOf(command), ...args],
  { cwd: root, stdio: 'inherit', env: { ...process.env, ...env } },
))
const stop = () => children.forEach((child) => child.kill())
for (const child of children) child.on('exit', stop)
for (const signal of ['SIGTERM', 'SIGINT', 'SIGHUP']) process.on(signal, stop)
