import { installPackages, run } from './packages.mjs'

installPackages()
// Needs one of the packages.
const { installBrowser } = await import('./browser.mjs')
installBrowser()
run('vue-tsc', ['--noEmit'])
run('eslint', ['.', '--max-warnings', '0'])
run('vitest', ['run'])
await import('./build.mjs')
run('playwright', ['test', ...process.argv.slice(2)])
