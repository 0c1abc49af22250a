import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'
import { frontEnds } from './frontEnd.ts'

/** Puts into the index page what people see, and host apps may call, before the scripts have arrived. */
export function openingPage(name: string): Plugin {
  return {
    name: 'opening-page',
    transformIndexHtml: {
      order: 'pre',
      handler(page) {
        if (!(name in frontEnds)) return page
        const { sessionKey, hostCalls } = frontEnds[name as keyof typeof frontEnds]
        const names = [...new Set([sessionKey, 'userInfo', ...hostCalls])]
        const opening = readFileSync(new URL('opening.html', import.meta.url), 'utf8').replace('HOST_CALLS', JSON.stringify(names))
        return page.replace('  <body>\n', `  <body>\n${opening}`)
      },
    },
  }
}
