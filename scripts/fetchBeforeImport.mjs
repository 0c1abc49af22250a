/**
 * Firefox and older Chromium keep a module that did not arrive, and then no second try helps. What is loaded with its
 * first use is therefore fetched into the browser's cache before it is imported.
 *
 * @returns {import('vite').Plugin}
 */
export function fetchBeforeImport() {
  return {
    name: 'fetch-before-import',
    apply: 'build',
    enforce: 'post',
    generateBundle(_, bundle) {
      for (const chunk of Object.values(bundle)) {
        if (chunk.type !== 'chunk') continue
        chunk.code = chunk.code.replace(
          /\bimport\(([`"']\.\/[^`"']+\.js[`"'])\)/g,
          'fetchOnce(new URL($1,import.meta.url)).then(()=>import($1))',
        )
      }
    },
  }
}
