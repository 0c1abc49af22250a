/** A tiny application on the page stack, whose screens tell what happens to them. */
import { createApp, defineComponent, h, ref } from 'vue'
import {
  announce, goBack, onAnnounced, onHide, onShow, onUnload, openPicker, openScreen, redirectTo, relaunch, type Route,
  ScreenStack, startNavigation, switchTab, useAnswer, useBackKey, useDraft, useQuery,
} from '@/platform/navigation'

/**
 * Adds the names used here to the types of the navigation module, with no effect at run time.
 * '/broken' and '/right' are missing because only the spec opens them, through window, where these
 * types do not reach.
 */
declare module '@/platform/navigation' {
  interface Answers {
    /**
     * The empty string is a valid answer of its own, for a choice that was cleared.
     */
    testPick: [warehouse: { name: string } | '']
    testNews: [lines: string[]]
  }
  interface Paths { '/note': true, '/picker': true, '/left': true }
}

const log: string[] = []
// Hands out the very array that the screens push to. It may be emptied in place but never
// replaced, or window would keep the old one.
Object.assign(window, { log, openScreen, redirectTo, relaunch, switchTab, goBack, announce })

const Note = defineComponent(() => {
  const query = useQuery()
  const name = query.text('name')
  const typed = ref('')
  // Without the flag, the typed text lives only as long as this instance.
  if (query.flag('keeps')) useDraft('typed', typed)
  const answer = ref('')
  const sheet = ref(false)
  onShow(() => log.push(`show ${name}`))
  onHide(() => log.push(`hide ${name}`))
  onUnload(() => log.push(`close ${name}`))
  if (query.flag('hears')) {
    onAnnounced('testNews', (lines) => log.push(`${name} hears ${lines.length}`), { passesOn: query.flag('passesOn') })
  }
  // The first function tells whether there is something to close, the second closes it. While the
  // first says no, the back key is left to the stack.
  useBackKey(() => sheet.value, () => { sheet.value = false })
  const pick = async () => {
    const warehouse = await openPicker('testPick', '/picker', { from: name })
    // Logged as soon as the question is settled, also where the picker was left without a choice.
    log.push(`${name} gets its answer`)
    answer.value = warehouse === undefined ? 'no answer' : warehouse === '' ? 'cleared' : warehouse.name
  }
  return () => h('div', { 'data-scroll-area': '', 'style': 'height: 100%; overflow: auto' }, [
    h('h1', name),
    h('p', { class: 'lines' }, JSON.stringify(query.value('lines'))),
    h('p', { class: 'answer' }, answer.value),
    h('input', { value: typed.value, onInput: (event: Event) => { typed.value = (event.target as HTMLInputElement).value } }),
    h('button', { onClick: pick }, 'pick'),
    h('button', { onClick: () => openScreen('/note', { name: `${name}+` }) }, 'same again'),
    h('button', { onClick: () => { sheet.value = !sheet.value } }, 'sheet'),
    sheet.value ? h('dialog', { open: true }, 'a sheet') : null,
    h('div', { style: 'height: 3000px' }),
  ])
})

const Picker = defineComponent(() => {
  const from = useQuery().text('from')
  const answer = useAnswer('testPick')
  // Logs after answering, so whoever waits for the entry knows that the answer has been given.
  const answerLate = () => {
    answer({ name: 'late' })
    log.push('answered late')
  }
  return () => [
    h('h1', `picker of ${from}`),
    h('button', { onClick: () => answer({ name: `A&B 100% for ${from}` }) }, 'choose'),
    h('button', { onClick: () => answer('') }, 'reset'),
    h('button', { onClick: () => openScreen('/note', { name: 'detail' }) }, 'detail'),
    h('button', { onClick: () => setTimeout(answerLate, 600) }, 'answer late'),
  ]
})

/**
 * A plain variable, not a ref: repair() redraws nothing by itself, and the screen recovers only
 * when it is rendered again.
 */
let isBroken = true
Object.assign(window, { repair: () => { isBroken = false } })

const Broken = defineComponent(() => () => {
  if (isBroken) throw new Error('A value that nobody expected')
  return h('h1', 'repaired')
})

/**
 * Each screen comes from an async function with a default export, in the shape that a dynamic
 * import has.
 */
const routes: Route[] = [
  { path: '/', title: 'First', screen: async () => ({ default: Note }) },
  { path: '/note', title: 'Note', screen: async () => ({ default: Note }) },
  { path: '/picker', title: 'Picker', screen: async () => ({ default: Picker }) },
  { path: '/broken', title: 'Broken', screen: async () => ({ default: Broken }) },
  { path: '/left', title: 'Left', isTab: true, screen: async () => ({ default: Note }) },
  { path: '/right', title: 'Right', isTab: true, screen: async () => ({ default: Note }) },
]
// The stack is mounted only once navigation has started.
await startNavigation({ routes, firstScreen: () => '/left' })
const app = createApp(ScreenStack)
app.config.errorHandler = console.error
app.mount('#app')
