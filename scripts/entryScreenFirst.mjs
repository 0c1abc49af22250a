import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const OLD_BROWSERS = fileURLToPath(new URL('../platform/oldBrowsers.ts', import.meta.url))

/**
 * The entry screen lies in the index page with its own style. It is painted before stylesheets and scripts take a slow
 * phone's time: they are fetched right after the first frame.
 *
 * @returns {import('vite').Plugin}
 */
export function entryScreenFirst() {
  let hasSettings = false
  return {
    name: 'entry-screen-first',
    apply: 'build',
    configResolved({ publicDir }) {
      hasSettings = existsSync(`${publicDir}/settings.json`)
    },
    buildStart() {
      this.emitFile({ type: 'chunk', id: OLD_BROWSERS })
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle }) {
        let main
        const stylesheets = []
        const page = html
          .replace(/\s*<script type="module" crossorigin src="([^"]+)"><\/script>/g, (_, address) => {
            main = address
            return ''
          })
          .replace(/\s*<link rel="stylesheet" crossorigin href="([^"]+)">/g, (_, address) => {
            stylesheets.push(address)
            return ''
          })
        if (!main) return html
        const scripts = [...scriptsOf(main.slice('./'.length), bundle)].map((file) => `./${file}`)
        const help = Object.values(bundle).find(({ facadeModuleId }) => facadeModuleId === OLD_BROWSERS)
        const start = `(${begin})(${JSON.stringify({ scripts, stylesheets, help: `./${help.fileName}`, hasSettings })})`
        return page.replace('\n  </body>', `\n    <script>${start}</script>\n  </body>`)
      },
    },
  }
}

/** A script and all that it cannot start without. */
function scriptsOf(file, bundle, found = new Set()) {
  if (!found.has(file)) {
    found.add(file)
    for (const imported of bundle[file].imports) scriptsOf(imported, bundle, found)
  }
  return found
}

/**
 * Runs in the page, where it arrives as text: nothing around it is known there. A page in the background paints
 * nothing, but a host app may already wait for it: so it starts without a frame, too.
 *
 * Scripts are fetched ahead into the browser's cache. Links that preload modules would do the same, but iPhones keep one
 * that has failed, and then no second try helps.
 */
function begin({ scripts, stylesheets, help, hasSettings }) {
  let hasBegun = false
  const arrivals = {}
  /** Also for what the client imports later (fetchBeforeImport.mjs): what has arrived needs no network again. */
  window.fetchOnce = (address) => {
    const { href } = new URL(address, document.baseURI)
    arrivals[href] = arrivals[href] || fetch(href).then((answer) => {
      if (!answer.ok) throw new Error(`${href}: ${answer.status}`)
      return answer.blob()
    }).then(() => undefined, (error) => {
      delete arrivals[href]
      throw error
    })
    return arrivals[href]
  }
  function arrival(href) {
    const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href, crossOrigin: '' })
    document.head.append(link)
    return new Promise((resolve, reject) => Object.assign(link, { onload: resolve, onerror: reject }))
  }
  function start() {
    if (hasBegun) return
    hasBegun = true
    if (hasSettings) window.settingsRequest = fetch('settings.json')
    Promise.all([
      !('inert' in document.body) && import(help),
      ...stylesheets.map(arrival),
      ...scripts.map(window.fetchOnce),
    ])
      .then(() => import(scripts[0]))
      .catch(() => document.getElementById('retry').removeAttribute('hidden'))
  }
  requestAnimationFrame(() => requestAnimationFrame(start))
  setTimeout(start, 300)
}
