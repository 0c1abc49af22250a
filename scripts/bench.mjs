import './build.mjs'
import { run } from './packages.mjs'

// Needs a package that the build may just have installed.
const { installBrowser } = await import('./browser.mjs')
installBrowser()
run('tsx', ['e2e/bench.ts'])
