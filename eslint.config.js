import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'

const areas = [
  'sign-in', 'invitations', 'home', 'help', 'pickers', 'pictures', 'goods-lines', 'goods', 'shelves', 'stock-documents',
  'document-list', 'orders', 'requisitions', 'purchase-demands', 'scrapping', 'partners', 'reminders', 'printing', 'users',
  'parameters',
]

/** Imports point one way, and one area uses another only through its index. */
function forbid(files, groups) {
  const patterns = groups.map(([group, message]) => ({ group, message }))
  return { files, rules: { 'no-restricted-imports': ['error', { patterns }] } }
}

const insides = (names) => names.map((name) => `@/kw/${name}/*`)

export default tseslint.config(
  { ignores: ['dist/', 'node_modules/', 'test-results/', 'playwright-report/'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: tseslint.parser } },
  },
  {
    rules: {
      'quotes': ['error', 'single', { avoidEscape: true }],
      'semi': ['error', 'never'],
      'max-len': ['error', { code: 140, ignoreStrings: true, ignoreTemplateLiterals: true, ignoreRegExpLiterals: true }],
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': ['error', { html: { void: 'never', normal: 'any', component: 'always' }, svg: 'always' }],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/one-component-per-file': 'off',
    },
  },
  forbid(['platform/**'], [[['@/kw/**', '@/service/**', '@/statistics/**'], 'The platform knows nothing of warehouses.']]),
  forbid(['kw/api/**', 'kw/locale/**'], [
    [[...insides(areas), '@/kw/components/**', '@/kw/application'], 'Screens use this, not the other way round.'],
  ]),
  forbid(['kw/components/**'], [[insides(areas), 'Shared parts know no screens.']]),
  ...areas.map((area) => forbid([`kw/${area}/**`], [
    [insides(areas.filter((other) => other !== area)), 'Use what the other area exports in its index.'],
  ])),
)
