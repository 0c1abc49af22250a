/*
 * Sets up linting, and above all decides which folder may import from which. Lists of folder names
 * are turned into patterns of forbidden imports by `forbid` and `takeFromClient`, and the exported
 * configuration applies them folder by folder. The directories of `kw/` are read when the
 * configuration loads, so a new one counts as an area with the rules of areas, unless it is named
 * in `shared` or `below`.
 */
import { readdirSync } from 'node:fs'
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'

/** Rooms that every area may enter; each uses only those behind it. */
const shared = ['documents', 'records', 'forms', 'saving', 'pictures', 'session', 'company', 'components']
const below = ['api', 'locale', 'public']
/** Screens that several front ends show, and front ends that live in a host app. */
const severalFrontEnds = ['statistics', 'user-groups', 'warehouse']
const hosted = ['hosted', 'stock', 'Datadisplay']
const areas = readdirSync(new URL('kw/', import.meta.url), { withFileTypes: true })
  .filter((entry) => entry.isDirectory() && ![...shared, ...below].includes(entry.name))
  .map(({ name }) => name)

/** Imports point one way, and one area uses another only through its index. */
function forbid(files, ...groups) {
  const patterns = groups.map(([group, message]) => ({ group, message }))
  return { files, rules: { 'no-restricted-imports': ['error', { patterns }] } }
}

/** What is not of the full client may use its parts of screens, its texts, and a little of its `api`. */
function takeFromClient(folder, api, others, message) {
  const group = [
    '@/service', ...others, '@/kw/*', '!@/kw/api', '@/kw/api/*', ...api.map((name) => `!@/kw/api/${name}`),
    '!@/kw/components', '!@/kw/records', '@/kw/records/entry', '!@/kw/saving', '@/kw/saving/useSave', '!@/kw/locale', '!@/kw/styles.css',
  ]
  // Types vanish when compiled, so `import type` from `@/kw/api/types` is allowed even there. That
  // option needs the rule of typescript-eslint.
  const patterns = [{ group, allowTypeImports: true, message }]
  return { files: [`${folder}/**`], rules: { '@typescript-eslint/no-restricted-imports': ['error', { patterns }] } }
}

const ownRoom = (name) => [[`@/kw/${name}/*`], 'Within a room, paths are relative.']
const inRoot = (folders) => folders.map((name) => `@/${name}`)
const whole = [...areas.map((name) => `@/kw/${name}`), ...inRoot(severalFrontEnds)]
/**
 * Repeated in each `forbid` for `kw`, because a later entry that sets the same rule for a file
 * replaces the earlier patterns and does not add to them.
 */
const outside = [
  [['@/service'], 'The client knows its server only by its answers.'],
  [inRoot(hosted), 'What the full client has in common with other front ends lies in a room for several.'],
]

/**
 * Order counts, as later entries override earlier ones. Among shared rooms `slice(0, place)`
 * closes those in front: `forms` may not import `documents` or `records`, but may import `saving`.
 */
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
      'no-restricted-syntax': ['error', {
        selector: 'Literal[regex.pattern=/\\(\\?<[=!]/]',
        message: 'Older iPhones (below iOS 16.4) refuse the whole script that looks behind.',
      }],
    },
  },
  ...severalFrontEnds.map((folder) => takeFromClient(
    folder, ['requestEnded'], inRoot(hosted),
    'Small front ends show these screens, too: what differs between the front ends comes from the environment.',
  )),
  ...hosted.map((folder) => takeFromClient(
    folder, ['requestEnded', 'readReply', 'wire', 'faults'], [], 'A host app brings the session: the one of the full client, and what stands on it, is not there.',
  )),
  forbid(['platform/**'], [['@/kw', '@/service', ...inRoot([...severalFrontEnds, ...hosted])], 'The platform knows nothing of warehouses.']),
  forbid(['kw/*'], ...outside),
  forbid(['kw/api/**', 'kw/locale/**'], ...outside, [
    [...whole, ...shared.map((name) => `@/kw/${name}`), '@/kw/application'], 'Screens use this, not the other way round.',
  ]),
  ...shared.map((room, place) => forbid([`kw/${room}/**`], ...outside, [
    [...whole, ...shared.slice(0, place).map((name) => `@/kw/${name}`), '@/kw/application'], 'Shared rooms know no screens, and imports point one way.',
  ], ownRoom(room))),
  ...areas.map((area) => forbid([`kw/${area}/**`], ...outside, [
    areas.filter((other) => other !== area).map((other) => `@/kw/${other}/*`), 'Use what the other area exports in its index.',
  ], [['@/kw/routes'], 'The table leads to all areas: what a screen asks of its users is told by `kw/access`.'], ownRoom(area))),
)
