// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type App, createApp, nextTick } from 'vue'
import { current } from '@/platform/navigation/screen'
import { newScreen } from '@/platform/navigation/screen'
import {
  dismissTopDialog, loadingWhile, showActionSheet, showChoice, showModal, showOverlay, showToast, showWaiting,
} from '.'
import FeedbackLayer from './FeedbackLayer.vue'

let app: App

beforeEach(() => {
  // The save button lies outside the mounted app, so it can hold the focus before a dialog opens
  // and get it back afterwards.
  document.body.innerHTML = '<button id="save">保存</button><div id="app"></div>'
  app = createApp(FeedbackLayer)
  app.mount('#app')
})
// Unmounting takes the layer away before the next test mounts its own, and real timers return even
// if a test with fake ones has failed.
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
})

/**
 * Without any white space, the title, content and button labels of what is shown run together into
 * one text.
 */
const text = () => document.querySelector('#app')!.textContent!.replace(/\s/g, '')

/**
 * Takes the first button with exactly this label and fails if there is none. The tick lets the
 * next dialog in the queue be drawn.
 */
async function tap(label: string): Promise<void> {
  const button = [...document.querySelectorAll('button')].find((element) => element.textContent!.trim() === label)
  button!.click()
  await nextTick()
}

it('shows one dialog after the other and tells each caller its own answer', async () => {
  document.querySelector<HTMLElement>('#save')!.focus()
  const first = showModal({ title: '提示', content: '是否删除？', showCancel: true })
  const second = showActionSheet(['入库', '出库'])
  const third = showModal({ content: '删除成功', confirmText: '好' })
  await nextTick()
  expect(text()).toBe('提示是否删除？取消确定')
  expect(document.activeElement?.textContent?.trim()).toBe('确定')
  await tap('取消')
  expect(text()).toBe('入库出库取消')
  await tap('出库')
  expect(text()).toBe('删除成功好')
  await tap('好')
  expect(text()).toBe('')
  expect(document.activeElement?.id).toBe('save')
  // Cancel gives false, the second entry gives its position 1, and the confirmed message gives
  // true.
  expect(await Promise.all([first, second, third])).toEqual([false, 1, true])
})

it('closes what lies on top for the back key, and leaves the key alone when there is nothing', async () => {
  const overlay = showOverlay({ emits: ['close'], render: () => 'scanner' })
  const question = showModal({ content: '?', showCancel: true })
  const sheet = showActionSheet(['a'])
  const message = showModal({ content: '!' })
  await nextTick()
  // The overlay was opened first but goes last: dismissTopDialog empties the queue of dialogs from
  // the front before it turns to overlays.
  expect(dismissTopDialog()).toBe(true)
  dismissTopDialog()
  dismissTopDialog()
  await nextTick()
  expect(text()).toBe('scanner')
  dismissTopDialog()
  // The dismissed message counts as confirmed because it has no cancel button; the question with
  // one gives false.
  expect(await Promise.all([question, sheet, message, overlay])).toEqual([false, undefined, true, undefined])
  expect(dismissTopDialog()).toBe(false)
})

it('takes questions back when another screen opens, and leaves what is to be read, or is about no screen', async () => {
  const questions = [
    showChoice({ content: '继续提交？', showCancel: true }), showModal({ content: '离开？', showCancel: true }), showActionSheet(['入库']),
  ]
  const message = showModal({ content: '已保存' })
  const pictures = showModal({ content: '重新上传？', showCancel: true, isOfAnyScreen: true })
  // The watcher runs synchronously, so the questions are dismissed within this assignment.
  // showChoice passes the missing answer on as undefined, whereas showModal turns it into false.
  current.screen = newScreen({ path: '/next', title: '', screen: vi.fn() }, '/next')
  expect(await Promise.all(questions)).toEqual([undefined, false, undefined])
  expect(text()).toBe('已保存确定')
  await tap('确定')
  await tap('确定')
  expect(await Promise.all([message, pictures])).toEqual([true, true])
})

it('lets everybody go on while something is read, and holds taps and the back key while something is changed', async () => {
  vi.useFakeTimers()
  const overlay = showOverlay({ emits: ['close'], render: () => 'typed name' })
  const answers: (() => void)[] = []
  // The promise runs its executor at once, so answers follows the order of the calls: 0 is the
  // mere waiting, 1 can be given up, 2 is the saving that cannot.
  const work = () => new Promise<void>((resolve) => { answers.push(resolve) })
  const giveUp = vi.fn(() => answers[1]())
  const mask = () => document.querySelector('[aria-busy]')

  void showWaiting(work())
  await nextTick()
  expect(mask()?.classList).not.toContain('holding')
  void loadingWhile('', work(), giveUp)
  void loadingWhile('保存中', work())
  await nextTick()
  expect(mask()?.classList).toContain('holding')
  mask()!.dispatchEvent(new Event('click'))
  await nextTick()
  expect(mask()?.classList).toContain('tapped')
  // The held key counts as used although nothing closes; the overlay's text is still there below.
  expect(dismissTopDialog()).toBe(true)
  // After nine seconds the saving still shows its title, with no offer to stop waiting.
  await vi.advanceTimersByTimeAsync(9000)
  expect(text()).toBe('typedname保存中')

  // With the saving ended, the work that has a giveUp is the one that holds, and its offer
  // appears.
  answers[2]()
  await vi.advanceTimersByTimeAsync(1000)
  expect(text()).toBe('typedname服务器还没有答复不再等待')
  await tap('不再等待')
  expect(giveUp).toHaveBeenCalledOnce()
  // Advancing by nothing lets the settled promises run on, so that the work leaves the set and the
  // mask is drawn anew. The mere waiting keeps a mask that holds nobody.
  await vi.advanceTimersByTimeAsync(0)
  expect(mask()?.classList).not.toContain('holding')
  answers[0]()
  await vi.advanceTimersByTimeAsync(0)
  expect(mask()).toBeNull()
  // Nothing holds the screens now, so the key reaches the overlay and its promise can end.
  dismissTopDialog()
  await overlay
})

it('lets a newer toast live its own time', async () => {
  vi.useFakeTimers()
  const first = showToast('第一')
  await vi.advanceTimersByTimeAsync(1000)
  showToast('第二')
  // At 1600 ms the first toast has had its time, and its end must not take the second one along.
  // That one began at 1000 ms and is gone by 2500 ms.
  await vi.advanceTimersByTimeAsync(600)
  await first
  expect(text()).toBe('第二')
  await vi.advanceTimersByTimeAsync(900)
  expect(text()).toBe('')
})
