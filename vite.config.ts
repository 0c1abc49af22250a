import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { openingPage } from './hosted/openingPage.ts'
import { codeReaderLicense } from './scripts/codeReaderLicense.mjs'
import { contentPolicy } from './scripts/contentPolicy.mjs'
import { entryScreenFirst } from './scripts/entryScreenFirst.mjs'
import { fetchBeforeImport } from './scripts/fetchBeforeImport.mjs'

const root = fileURLToPath(new URL('.', import.meta.url))

/** One front end at a time: FRONT_END names its folder. */
const frontEnd = process.env.FRONT_END ?? 'kw'

/** Of all that a front end contains. */
const LICENSES = 'licenses.txt'

/** The scanner comes with the first screen that scans, and pictures with the first form that is saved with them. */
const parts = /\/node_modules\/|\/kw\/(components|company|api|session|locale|saving\/(?!useSave))|\/platform\/(?!scanner)/

const service = `http://localhost:${process.env.SERVICE_PORT ?? 8081}`

export default defineConfig(({ command }) => ({
  root: process.env.VITEST ? root : `${root}${frontEnd}`,
  // Built, it runs from any folder; in development it lies where the service has it.
  base: command === 'build' ? './' : `/${frontEnd}/`,
  plugins: [
    vue({ template: { compilerOptions: { isCustomElement: (tag) => tag === 'ww-open-data' } } }),
    openingPage(frontEnd), entryScreenFirst(), fetchBeforeImport(), contentPolicy(), codeReaderLicense(LICENSES),
  ],
  resolve: { alias: { '@': root.slice(0, -1) } },
  server: {
    proxy: { '/api/': service, '/pictures/': service, '/outside/': service, '/host/': service, '/kw/settings.json': service },
    strictPort: true,
  },
  build: {
    outDir: `${root}dist/${frontEnd}`,
    emptyOutDir: true,
    license: { fileName: LICENSES },
    target: 'es2020',
    // The page's own start fetches what it needs (scripts/entryScreenFirst.mjs).
    modulePreload: { polyfill: false, resolveDependencies: (_, files, { hostType }) => hostType === 'html' ? [] : files },
    chunkSizeWarningLimit: 1200,
    rolldownOptions: {
      // Whoever takes one part from an area's index does not load the others: an index only names them.
      treeshake: { moduleSideEffects: (id) => !/\/kw\/[\w-]+\/index\.ts$/.test(id) },
      output: {
        codeSplitting: {
          groups: [
            // What sign-in needs.
            { name: 'start', tags: ['$initial'], priority: 9 },
            // What several screens share arrives in a few files, and not in dozens of small ones. Each room uses those above it.
            { name: 'kit', test: /node_modules\/@?vant/, minShareCount: 2, priority: 8 },
            { name: 'parts', test: parts, minShareCount: 2, priority: 7 },
            { name: 'statistics', test: /\/statistics\//, minShareCount: 2, priority: 6 },
            { name: 'forms', test: /\/kw\/(forms|saving|pictures|records|documents\/\w+\.)/, minShareCount: 2, priority: 5 },
            { name: 'documents', test: /\/kw\/documents\//, minShareCount: 2, priority: 4 },
            { name: 'lines', test: /\/kw\/(goods-lines|pickers)\//, minShareCount: 2, priority: 3 },
            { name: 'stock', test: /\/kw\/(stock-documents|stock-counts|transfers|delivery-notes)\//, minShareCount: 2, priority: 2 },
          ],
        },
      },
    },
  },
  test: {
    // Files that need a page say so in their first line.
    environment: 'node',
    // On a busy machine the stand-in takes its time to fill its ledger.
    hookTimeout: 60_000,
    testTimeout: 20_000,
    include: ['{kw,platform,service,statistics,hosted,stock,Datadisplay,user-groups,warehouse}/**/*.test.ts'],
  },
}))
