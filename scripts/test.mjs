import { spawn } from 'node:child_process'
import { availableParallelism } from 'node:os'
import { installPackages, programOf, root, run } from './packages.mjs'

installPackages()
// Needs one of the packages.
const { installBrowser } = await import('./browser.mjs')
installBrowser()

console.log('Checking types and style, running the unit tests, and building …')
await runTogether({
  'The check of types': [programOf('vue-tsc'), '--noEmit'],
  'The check of style': [programOf('eslint'), '.', '--max-warnings', '0'],
  'The build': ['scripts/build.mjs'],
  'The unit tests': [programOf('vitest'), 'run'],
})
// Each has a browser of several processes: with more at once they take just as long, and starve where the machine is busy.
const workers = Math.max(2, Math.floor(availableParallelism() / 2))
run('playwright', ['test', `--workers=${workers}`, ...process.argv.slice(2)])

/** What each one says comes in one piece, and failures last. Any of them ends this process. */
async function runTogether(programs) {
  const results = await Promise.all(Object.entries(programs).map(async ([name, args]) => ({ name, ...await collect(args) })))
  const failed = results.filter(({ status }) => status !== 0)
  for (const { output } of results.filter(({ status }) => status === 0)) process.stdout.write(output)
  for (const { name, output } of failed) console.error(`\n${output.trim()}\n\n${name} failed.`)
  if (failed.length) process.exit(1)
}

function collect(args) {
  return new Promise((resolve) => {
    const child = spawn(process.execPath, args, { cwd: root, stdio: ['ignore', 'pipe', 'pipe'] })
    let output = ''
    for (const stream of [child.stdout, child.stderr]) {
      stream.setEncoding('utf8').on('data', (text) => { output += text })
    }
    child.on('close', (status) => resolve({ output, status }))
  })
}
