import { createServer } from 'node:net'

/** Ends this process when somebody else listens there. */
export async function insistOnFreePort(port) {
  await new Promise((resolve) => {
    const server = createServer()
    server.on('error', ({ code, message }) => {
      console.error(code === 'EADDRINUSE' ? `Port ${port} is taken: set PORT to another one` : message)
      process.exit(1)
    })
    server.listen(port, () => server.close(resolve))
  })
}

/** Many shells stand between npm and this process, and do not hand on the signal that ends npm. */
export function endWithNpm() {
  const { ppid } = process
  if (!process.env.npm_lifecycle_event) return
  setInterval(() => {
    if (process.ppid !== ppid) process.kill(process.pid)
  }, 300).unref()
}
