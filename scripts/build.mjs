/*
 * Installs packages, then builds each front end; the first failure ends the process.
 */
import { installPackages, run } from './packages.mjs'

installPackages()
for (const frontEnd of ['kw', 'stock', 'Datadisplay']) {
  run('vite', ['build', '--logLevel', 'warn'], { FRONT_END: frontEnd })
}
