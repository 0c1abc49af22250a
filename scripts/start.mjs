import './build.mjs'
import { run } from './packages.mjs'

run('tsx', ['service/main.ts'])
