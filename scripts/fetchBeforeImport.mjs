import { fileURLToPath } from 'node:url'

const FETCH_PARTS = fileURLToPath(new URL('../platform/fetchParts.ts', import.meta.url))

/** An import for which the bundler names no files, because it needs none but its own. */
const ALONE = /(import\([`"'](\.\/[^`"']+)[`"']\)(?:(?!import\().){0,80}?),\[\],import\.meta\.url/g

/**
 * Firefox and older Chromium keep a module that did not arrive, and then no second try helps. What is loaded with its
 * first use is therefore fetched into the browser's cache before it is imported, with all that it needs.
 *
 * @returns {import('vite').Plugin[]}
 */
export function fetchBeforeImport() {
  return [
    {
      name: 'fetch-before-import',
      apply: 'build',
      enforce: 'pre',
      load(id) {
        return id === '\0vite/preload-helper.js' ? `export { fetchParts as __vitePreload } from ${JSON.stringify(FETCH_PARTS)}` : undefined
      },
    },
    {
      name: 'fetch-what-is-alone',
      apply: 'build',
      generateBundle: {
        order: 'post',
        handler(_, bundle) {
          for (const chunk of Object.values(bundle)) {
            if (chunk.type === 'chunk') chunk.code = chunk.code.replace(ALONE, '$1,["$2"],import.meta.url')
          }
        },
      },
    },
  ]
}
