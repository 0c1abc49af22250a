import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { run } from './packages.mjs'

/** A Chromium of the machine, or the one that the test tool has downloaded. */
export function findBrowser() {
  const programs = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome']
  return [...programs.map((name) => `/usr/bin/${name}`), chromium.executablePath()].find((place) => existsSync(place))
}

export function installBrowser() {
  if (findBrowser()) return
  console.log('Installing Chromium …')
  const isRoot = process.getuid?.() === 0
  if (isRoot && existsSync('/etc/debian_version') && installDebianPackage()) return
  run('playwright', ['install', ...isRoot ? ['--with-deps'] : [], 'chromium'])
}

/** False on relatives of Debian that do not have it. */
function installDebianPackage() {
  const options = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  try {
    execFileSync('apt-get', ['update', '-qq'], options)
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-cjk'], options)
    return true
  } catch {
    return false
  }
}
