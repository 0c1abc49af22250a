import { readFileSync } from 'node:fs'

/**
 * Adds to the licences of all packages, which the bundler writes, that of the library inside the scanner's WebAssembly.
 *
 * @returns {import('vite').Plugin}
 */
export function codeReaderLicense(fileName) {
  return {
    name: 'code-reader-license',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        if (!Object.keys(bundle).some((file) => /zxing_reader.*\.wasm$/.test(file))) return
        const text = readFileSync(new URL('../platform/scanner/codeReader.license.txt', import.meta.url), 'utf8')
        bundle[fileName].source += `\n## zxing-cpp (Apache-2.0)\n\n${text}`
      },
    },
  }
}
