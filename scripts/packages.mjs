import { execFileSync, execSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = new URL('..', import.meta.url)

const mark = new URL('node_modules/.installed-lock', root)

/** Installs the packages when there are none, or when the lock file has changed since. */
export function installPackages() {
  const lock = createHash('sha256').update(readFileSync(new URL('package-lock.json', root))).digest('hex')
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return
  console.log('Installing packages …')
  execSync('npm ci --no-audit --no-fund --loglevel=error', { cwd: root, stdio: 'inherit' })
  writeFileSync(mark, lock)
}

/** The script behind the command of an installed package, which Node.js runs on every system. */
export function programOf(command) {
  const folder = new URL(`node_modules/${command}/`, root)
  const { bin } = JSON.parse(readFileSync(new URL('package.json', folder), 'utf8'))
  return fileURLToPath(new URL(typeof bin === 'string' ? bin : bin[command], folder))
}

/** Runs a command of an installed package and ends this process when it fails. */
export function run(command, args = [], env = {}) {
  try {
    execFileSync(process.execPath, [programOf(command), ...args], {
      cwd: root, stdio: 'inherit', env: { ...process.env, ...env },
    })
  } catch (error) {
    process.exit(error.status ?? 1)
  }
}
