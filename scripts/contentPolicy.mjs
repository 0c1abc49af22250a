import { createHash } from 'node:crypto'

/**
 * Lets only scripts of the client run in its page, whatever a text of strangers may hold. The service is named by
 * settings and sessions, and help and boards lie elsewhere: where the page may connect to is no secret of the build.
 *
 * @returns {import('vite').Plugin}
 */
export function contentPolicy() {
  return {
    name: 'content-policy',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(page) {
        const own = [...page.matchAll(/<script>([^]*?)<\/script>/g)].map(([, text]) => `'sha256-${digest(text)}'`)
        // Phones before 2022 know no narrower word that lets the scanner's WebAssembly run.
        const policy = `script-src 'self' 'unsafe-eval' ${own.join(' ')}; object-src 'none'; base-uri 'none'`
        return page.replace(/(<meta charset="utf-8">)/, `$1\n    <meta http-equiv="Content-Security-Policy" content="${policy}">`)
      },
    },
  }
}

function digest(text) {
  return createHash('sha256').update(text).digest('base64')
}
