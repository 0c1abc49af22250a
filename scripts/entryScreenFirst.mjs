/**
 * The entry screen lies in the index page with its own style. It is painted before stylesheets and scripts take a slow
 * phone's time: they are fetched right after the first frame.
 *
 * @returns {import('vite').Plugin}
 */
export function entryScreenFirst() {
  return {
    name: 'entry-screen-first',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const scripts = []
        const stylesheets = []
        const page = html
          .replace(/\s*<script type="module" crossorigin src="([^"]+)"><\/script>/g, (_, address) => keep(scripts, address))
          .replace(/\s*<link rel="modulepreload" crossorigin href="([^"]+)">/g, (_, address) => keep(scripts, address))
          .replace(/\s*<link rel="stylesheet" crossorigin href="([^"]+)">/g, (_, address) => keep(stylesheets, address))
        if (!scripts.length) return html
        const start = `(${begin})(${JSON.stringify(scripts)}, ${JSON.stringify(stylesheets)})`
        return page.replace('\n  </body>', `\n    <script>${start}</script>\n  </body>`)
      },
    },
  }
}

function keep(list, address) {
  list.push(address)
  return ''
}

/**
 * Runs in the page, where it arrives as text: nothing around it is known there. A page in the background paints
 * nothing, but a host app may already wait for it: so it starts without a frame, too.
 */
function begin(scripts, stylesheets) {
  let hasBegun = false
  function add(rel, href) {
    const link = Object.assign(document.createElement('link'), { rel, href, crossOrigin: '' })
    document.head.append(link)
    return link
  }
  function arrival(link) {
    return new Promise((resolve, reject) => Object.assign(link, { onload: resolve, onerror: reject }))
  }
  function start() {
    if (hasBegun) return
    hasBegun = true
    window.settingsRequest = fetch('settings.json')
    scripts.forEach((address) => add('modulepreload', address))
    Promise.all(stylesheets.map((address) => arrival(add('stylesheet', address))))
      .then(() => import(scripts[0]))
      .catch(() => document.getElementById('retry').removeAttribute('hidden'))
  }
  requestAnimationFrame(() => requestAnimationFrame(start))
  setTimeout(start, 300)
}
