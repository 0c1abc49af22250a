// @vitest-environment happy-dom
import { afterEach, describe, expect, it, vi } from 'vitest'
import { type Component, createApp, h, nextTick, reactive } from 'vue'
import FeedbackLayer from '@/platform/feedback/FeedbackLayer.vue'
import { store } from '@/platform/storage'
import { choose } from './choose'
import SearchBox from './SearchBox.vue'
import UserName from './UserName.vue'

// Vitest hoists this call above the imports, so whatever imports the navigation here gets these
// empty functions.
vi.mock('@/platform/navigation', () => ({ noteChange: () => {}, useBackKey: () => {} }))

/**
 * Does nothing until `show` replaces it, so `afterEach` can call it even when a test fails before
 * mounting.
 */
let unmount = () => {}
afterEach(() => unmount())

/**
 * Mounts a component in an element attached to the document. `find` searches only inside that
 * element, and its `!` merely quiets the type checker: a missing match is still null.
 */
function show(part: Component, props: Record<string, unknown> = {}) {
  const element = document.createElement('div')
  element.className = 'screen'
  document.body.append(element)
  const given = reactive(props)
  const app = createApp({ render: () => h(part, given) })
  app.config.compilerOptions.isCustomElement = (tag) => tag === 'ww-open-data'
  app.mount(element)
  unmount = () => {
    app.unmount()
    element.remove()
  }
  const find = <E extends HTMLElement>(selector: string) => element.querySelector<E>(selector)!
  return { element, given, find }
}

/**
 * Assigning `value` fires no event, hence the dispatched `input`; the tick lets Vue render before
 * the next step.
 */
async function type(field: HTMLInputElement, text: string): Promise<void> {
  field.value = text
  field.dispatchEvent(new Event('input'))
  await nextTick()
}

describe('search box', () => {
  // Each expected entry holds the arguments of one `onQuery` call. With a button, typing stays
  // silent and the submit asks once; without it, both inputs ask, and the submit adds no second
  // call for 棉布.
  it.each([
    [true, [['棉布'], ['', true]]],
    [false, [['棉'], ['棉布'], ['', true]]],
  ])('with button: %s', async (hasButton, expected) => {
    const onQuery = vi.fn()
    const { find } = show(SearchBox, { placeholder: '查询', hasButton, onQuery })
    const field = find<HTMLInputElement>('input')
    field.dispatchEvent(new Event('focus'))
    await nextTick()
    find('.clear').click()
    expect(onQuery).not.toHaveBeenCalled()
    await type(field, '棉')
    await type(field, '棉布')
    find('form').dispatchEvent(new Event('submit', { cancelable: true }))
    find('.clear').click()
    await nextTick()
    expect(onQuery.mock.calls).toEqual(expected)
    expect(field.value).toBe('')
  })

  it('puts what stands there in force before whatever is tapped next', async () => {
    const heard: string[] = []
    const { find, element } = show(SearchBox, { placeholder: '查询', onQuery: (text: string) => heard.push(`query ${text}`) })
    const chip = element.appendChild(document.createElement('button'))
    chip.addEventListener('click', () => heard.push('chip'))
    const field = find<HTMLInputElement>('input')
    // A scripted `click()` moves no focus, so the blur that a real tap would cause is sent by
    // hand.
    const leave = () => field.dispatchEvent(new Event('blur'))

    await type(field, '棉布')
    leave()
    chip.click()
    leave()
    chip.click()
    await type(field, '')
    find('.clear')?.click()
    // The second blur adds no query because the text has not changed, and emptying the field by
    // hand adds none either.
    expect(heard).toEqual(['query 棉布', 'chip', 'chip'])

    field.dispatchEvent(new Event('focus'))
    await nextTick()
    find('.clear').click()
    expect(heard.at(-1)).toBe('query ')
  })
})

describe('list to choose from', () => {
  it('answers with the tapped entry itself', async () => {
    const { element } = show(FeedbackLayer)
    const people = [{ name: '王小明' }, { name: 'ww-open-data "userName" "u-17"' }]
    const chosen = choose(people, { arePeople: true })
    // The list must be rendered before its buttons can be queried.
    await nextTick()
    const options = element.querySelectorAll<HTMLElement>('li button')
    expect(options[1].querySelector('ww-open-data')?.getAttribute('openid')).toBe('u-17')
    options[1].click()
    // `toBe` compares identity, so a copy of the entry would fail.
    await expect(chosen).resolves.toBe(people[1])
  })
})

describe('user name', () => {
  it('names the company whose user it is, when the device knows it', () => {
    // Stored before mounting, so that the company id is there at the first render.
    store('authInfo', { companyName: '测试', corpId: 'ww-9' })
    const { find } = show(UserName, { value: 'ww-open-data "userName" "u-17"' })
    expect(find('ww-open-data').getAttribute('corpid')).toBe('ww-9')
  })
})
