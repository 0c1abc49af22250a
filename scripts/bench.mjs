import './build.mjs'
import { installBrowser } from './browser.mjs'
import { run } from './packages.mjs'

installBrowser()
run('tsx', ['e2e/bench.ts'])
