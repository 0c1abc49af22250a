import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from '@playwright/test'

/** A Chromium of the machine, or the one that the test tool has downloaded. */
export function findBrowser() {
  const programs = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome']
  return [...programs.map((name) => `/usr/bin/${name}`), chromium.executablePath()].find((place) => existsSync(place))
}

export function installBrowser() {
  if (findBrowser()) return
  console.log('Installing Chromium …')
  const isDebianRoot = process.getuid?.() === 0 && existsSync('/etc/debian_version')
  if (isDebianRoot) {
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit', env })
    const packages = ['chromium-headless-shell', 'fonts-noto-cjk']
    execFileSync('apt-get', ['install', '-y', '-qq', ...packages], { stdio: ['ignore', 'ignore', 'inherit'], env })
  } else {
    execFileSync('npx', ['playwright', 'install', 'chromium'], { stdio: 'inherit' })
  }
}
