/** Plays the app that opens `stock` and `Datadisplay` in its web views. */

const settings = document.querySelector('#settings')
const view = document.querySelector('#view')
const title = document.querySelector('#title')
const sheet = document.querySelector('#sheet')
const log = document.querySelector('#log')

/**
 * What the page reads as its user agent. `equip` also compares against these texts to tell whether
 * it has dealt with a page already.
 */
const agents = { android: 'Mozilla/5.0 (Linux; Android 14; Pixel 8)', ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)' }

/** What can be opened, and what the host calls once the page is there. */
const statistics = [
  { name: '仓库概况', path: '/', calls: { postCK: () => JSON.stringify({ id: 0, name: '' }) } },
  { name: '入库分析', path: '/pages/entry/entry', calls: { userInfo } },
  { name: '出库分析', path: '/pages/goOut/goOut', calls: { userInfo } },
  { name: '采购分析', path: '/pages/order/order', calls: { userInfo } },
  { name: '销售分析', path: '/pages/sale/sale', calls: { userInfo } },
  { name: '入库排行', path: '/pages/ranking/ranking?type=1' },
  { name: '每日详情', path: '/pages/everyDayDetail/everyDayDetail?type=1' },
  { name: '单据类型分布', path: '/pages/orderType/orderType?index=rk' },
  { name: '货品类型分布', path: '/pages/goodsType/goodsType' },
  { name: '货品排行', path: '/pages/store/goodRank/goodRank' },
]
/**
 * The keys are the values of the front end choice and also the first part of the address in
 * `open`. Functions under `calls` run only when a page has loaded, so they may use `company`,
 * which is filled later.
 */
const screens = {
  Datadisplay: statistics,
  stock: [
    ...statistics,
    { name: '库存查询', path: '/pages/inventoryQuery/inventoryQuery' },
    { name: '库位一览', path: '/pages/browse/browse' },
    { name: '库位管理', path: '/pages/location/location' },
    { name: '用户组', path: '/pages/userGroups/userGroups', calls: { getUserGroupsId: () => company.groups[1].id } },
    { name: '新增用户组', path: '/pages/addUserGroups/addUserGroups' },
  ],
}

/** What the page may ask of the host. */
const handlers = {
  setTitle: (text) => { title.textContent = text },
  // Read by `goBack`, which then leaves the step back to the page; `close` resets it.
  setIntercept: (isOn) => { isBackIntercepted = isOn },
  finishPage: close,
  // The caption is only for the button. Whoever picks all warehouses sends `{ type: '1', id: 0,
  // name: '' }`.
  choseCk: () => choose('选择仓库', [{ id: 0, name: '', caption: '所有仓库' }, ...company.warehouses], '1'),
  choseHplb: () => choose('选择货品类别', [{ id: 0, name: '', caption: '所有类别' }, ...company.categories], '2'),
  choseDw: () => choose('选择生产厂商', company.manufacturers, '4'),
  // Without a type, the answer holds nothing but the chosen code's own fields.
  scanCode: () => choose('扫码：选择要读到的条码', company.codes),
  hpInfoById: (id) => showSheet('货品详情', [
    Object.assign(document.createElement('p'), { textContent: `货品 ${id}：正式使用时，应用在这里显示自己的货品详情。` }),
  ]),
}

/**
 * Filled by `meet`; the pickers and `userInfo` need it, so it has to be there before a page opens.
 */
let company
/**
 * Undefined while no page is open, which `equip`, `call` and `goBack` check for.
 */
let frame
let isBackIntercepted = false

async function meet(user) {
  // Somebody else has a phone of his own.
  for (const key of ['userInfo', 'userInfo2']) localStorage.removeItem(key)
  const headers = { Authorization: `Bearer ${signedIn()?.token}` }
  company = await (await fetch(`company.json?user=${encodeURIComponent(user)}`, { headers })).json()
  // The comparison is strict, so an id has to be text to be preselected.
  settings.user.replaceChildren(...company.users.map(({ id, name }) => new Option(name, id, false, id === user)))
}

/** Whoever has signed in to the full client, which lies beside this page. */
function signedIn() {
  // The entry is JSON in URI encoding. A missing one becomes the text `null` and parses to null,
  // hence the `?.` in `meet`.
  return JSON.parse(decodeURI(localStorage.getItem('loginInfo') ?? 'null'))
}

/**
 * Replaces the options and with them the selection, so a wanted screen can be set only afterwards.
 */
function listScreens() {
  settings.screen.replaceChildren(...screens[settings.frontEnd.value].map(({ name, path }) => new Option(name, path)))
}

function open() {
  close()
  log.replaceChildren()
  // A screen that came from the address may not be in the list; it then gets no calls of its own.
  const { calls = {} } = screens[settings.frontEnd.value].find(({ path }) => path === settings.screen.value) ?? {}
  frame = document.createElement('iframe')
  frame.title = '网页视图'
  frame.src = `/${settings.frontEnd.value}/#${settings.screen.value}`
  // Fires after a reload as well, so the page gets its user again each time.
  frame.addEventListener('load', () => {
    call(settings.frontEnd.value === 'stock' ? 'userInfo2' : 'userInfo', userInfo())
    // The values are made now, not when the list was written, so they follow the current user and
    // session choice.
    for (const [name, value] of Object.entries(calls)) call(name, value())
  })
  view.replaceChildren(frame)
}

function close() {
  // Goes first because it puts the covered title back; after the title is emptied below, it would
  // bring the old one up again.
  closeSheet()
  frame = undefined
  isBackIntercepted = false
  title.textContent = ''
  view.replaceChildren(Object.assign(document.createElement('p'), { textContent: '网页视图已关闭' }))
}

/** A web view brings the host along before the page's scripts run, also after a reload. */
function equip() {
  const page = frame?.contentWindow
  const system = settings.system.value
  // A reload brings a new navigator with the browser's own user agent, so the comparison fails and
  // the page is equipped anew.
  if (!page || page.navigator.userAgent === agents[system]) return
  // Has to stay configurable, or choosing the other system for the same page would throw here.
  Object.defineProperty(page.navigator, 'userAgent', { get: () => agents[system], configurable: true })
  // Builds an object with one entry for each handler, so a new handler reaches both systems
  // without further changes.
  const made = (make) => Object.fromEntries(Object.keys(handlers).map((name) => [name, make(name)]))
  // Android pages call `mobile.setTitle(value)`, iOS pages
  // `webkit.messageHandlers.setTitle.postMessage(value)`; both end in `hear`.
  if (system === 'android') page.mobile = made((name) => (value) => hear(name, value))
  else page.webkit = { messageHandlers: made((name) => ({ postMessage: (value) => hear(name, value) })) }
}

function hear(name, value) {
  note('in', name, value)
  handlers[name](value)
}

/**
 * A function that the page lacks is noted in the log instead of throwing, as is a call while no
 * page is open.
 */
function call(name, ...values) {
  note('out', name, ...values)
  if (typeof frame?.contentWindow[name] === 'function') frame.contentWindow[name](...values)
  else note('out', `页面没有提供 ${name}`)
}

/**
 * Logs only the first value, cut to 120 characters, with the newest line on top.
 */
function note(direction, name, value) {
  const text = typeof value === 'object' ? JSON.stringify(value) : String(value ?? '')
  const line = Object.assign(document.createElement('li'), { className: direction, textContent: `${name} ${text.slice(0, 120)}` })
  log.prepend(line)
}

function userInfo() {
  // The chosen entry overrides single fields of the user's data: `expired` swaps the token,
  // `offline` the server's address for one under `.invalid`, a domain reserved never to resolve.
  const changes = { valid: {}, expired: { token: 'expired' }, offline: { WebUrl: 'http://offline.invalid/' } }
  return JSON.stringify({ ...company.userInfo, ...changes[settings.session.value] })
}

function choose(heading, choices, type) {
  // Caption and note are split off for display; what remains in `choice` is what the page
  // receives.
  showSheet(heading, choices.map(({ caption, note, ...choice }) => {
    const button = Object.assign(document.createElement('button'), { type: 'button', textContent: caption ?? choice.name })
    if (note) button.append(Object.assign(document.createElement('small'), { textContent: note }))
    button.addEventListener('click', () => {
      // Closing restores the covered title, so it has to come before the answer: a title that the
      // page sets in response would otherwise be overwritten.
      closeSheet()
      const answer = type ? { type, ...choice } : choice
      // iOS gets JSON text under a name of its own, Android the object itself.
      if (settings.system.value === 'ios') call('getTypeIos', JSON.stringify(answer))
      else call('getType', answer)
    })
    return button
  }))
}

function showSheet(heading, contents) {
  // Keeps the page's title only for the first sheet. When one sheet replaces another, the heading
  // on show is not the page's and must not be remembered.
  sheet.dataset.covered ??= title.textContent
  title.textContent = heading
  sheet.replaceChildren(...contents)
  sheet.hidden = false
}

function closeSheet() {
  // Without this, closing with no sheet open would wipe the title, as nothing is remembered then.
  if (sheet.hidden) return
  sheet.hidden = true
  title.textContent = sheet.dataset.covered
  // Lets the next sheet remember the title afresh.
  delete sheet.dataset.covered
}

function goBack() {
  const page = frame?.contentWindow
  if (!page) return
  // The order matters: an open sheet closes first, then a page that intercepts decides for itself,
  // then its history goes back, and only a page with nothing behind it is closed. Browsers without
  // the Navigation API fall back on the position in the history state.
  if (!sheet.hidden) closeSheet()
  else if (isBackIntercepted) call('goBack')
  else if (page.navigation?.canGoBack ?? page.history.state?.position > 0) page.history.back()
  else close()
}

settings.addEventListener('submit', (event) => {
  event.preventDefault()
  open()
})
settings.frontEnd.addEventListener('change', listScreens)
// Loads the other user's data but leaves an open page alone until it is opened again or the data
// are handed in.
settings.user.addEventListener('change', () => meet(settings.user.value))
document.querySelector('#hand-in').addEventListener('click', () => {
  // A `stock` page gets its user under both names, `userInfo2` first.
  if (settings.frontEnd.value === 'stock') call('userInfo2', userInfo())
  call('userInfo', userInfo())
})
document.querySelector('#back').addEventListener('click', goBack)

// An address may choose for itself, also a screen with a query: ?frontEnd=stock&system=ios&screen=/pages/ranking/ranking?type=3
const wanted = new URLSearchParams(window.location.search)
// Has to run before `listScreens`, which picks its list by the front end.
for (const name of ['system', 'frontEnd']) settings[name].value = wanted.get(name) ?? settings[name].value
listScreens()
const screen = wanted.get('screen') ?? '/'
// A select cannot take a value that it has no option for. `/pages/ranking/ranking?type=3` is not
// listed, only `type=1` is, so it is added here.
if (![...settings.screen.options].some(({ value }) => value === screen)) settings.screen.add(new Option(screen, screen))
settings.screen.value = screen
await meet(wanted.get('user') ?? '')
// The load event comes after the page's scripts have run, too late to equip it, so the frame is
// polled every few milliseconds instead.
setInterval(equip, 5)
open()
