/*
 * Tests that record forms lose nothing between entry, saving and reading back. Each form is
 * rendered on the server with its inner RecordForm mocked, so that the entry it builds lands in
 * the shared `open` object instead of on a screen. `openForm` sets the item, draws the form and
 * returns that entry; `fill` makes up values and sends them; the mocked HTTP layer passes the
 * requests to a service in the same process. All tests share one service and one world, so saved
 * records pile up from test to test.
 */
import { expect, test, vi } from 'vitest'
import { type Component, createSSRApp, h } from 'vue'
import { renderToString } from 'vue/server-renderer'
import type { RequestOptions } from '@/kw/api/http'
import EmployeeForm from '@/kw/parameters/records/EmployeeForm.vue'
import ProjectForm from '@/kw/parameters/records/ProjectForm.vue'
import WarehouseForm from '@/kw/parameters/records/WarehouseForm.vue'
import VisitDetail from '@/kw/partners/visits/VisitDetail.vue'
import VisitForm from '@/kw/partners/visits/VisitForm.vue'
import settings from '@/kw/public/settings.json'
import type { Entry } from '@/kw/records/entry/useEntry'
import { Query } from '@/platform/navigation'
import { answerRequest, callOperation } from './callOperation'
import type { OperationKey } from './operations/define'
import { createService } from './server'

const service = createService({ settings })
const world = service.cloud.worlds[0]!

type Values = Record<string, unknown>

/** What the form that is open was opened with, and what it hands to its screen. */
const open = vi.hoisted(() => ({ item: undefined as object | undefined, entry: undefined as unknown }))
// Server rendering runs `setup`, which is all that is needed to get hold of the entry, so nothing
// is drawn. `vi.mock` is moved above the imports, which is why `open` has to come from
// `vi.hoisted`.
vi.mock('@/kw/records/entry/RecordForm.vue', () => ({
  default: { inheritAttrs: false, props: ['entry'], setup: ({ entry }: typeof open) => { open.entry = entry }, render: () => [] },
}))
vi.mock('@/kw/components/ScreenPage.vue', () => ({
  default: (_: object, { slots }: { slots: { default: () => unknown } }) => slots.default(),
}))
// The item is looked up when the form asks for its query, so it has to be set before drawing.
vi.mock('@/platform/navigation', async (original) => ({
  ...await original<object>(), useQuery: () => new Query({}, { item: open.item }),
}))
// `service` and `world` are touched only when a request comes in, long after this hoisted call.
vi.mock('@/kw/api/http', () => ({ httpRequest: (request: RequestOptions) => answerRequest(service, world, request) }))

const draw = (component: Component, props?: object) => renderToString(createSSRApp({ render: () => h(component, props) }))

async function openForm(form: Component, item?: object, props?: object): Promise<Entry<Values>> {
  open.item = item
  await draw(form, props)
  return open.entry as Entry<Values>
}

/** Enters something in each field, something else in each round, and saves. */
async function fill({ values, fields, send }: Entry<Values>, round: number): Promise<Values> {
  // Each round takes another entry of the tree, so two rounds need at least two entries.
  const { id, name } = world.trees.xmlxdy[round]!
  const entered = Object.fromEntries(fields(values).flatMap(({ field, control, isFixed }) => {
    // Fields left out here are also missing from the result, so the tests compare only what was
    // really entered.
    if (isFixed || control === 'chips' || field === 'partner') return []
    // Round 0 gives the date 2024-01-10 and round 1 gives 2024-02-10; a plain field called
    // `content` gets "content 0", then "content 1".
    return [[field, control === 'date' ? `2024-0${round + 1}-10` : field === 'type' ? { id, name } : `${field} ${round}`]]
  }))
  await send({ ...values, ...entered })
  return entered
}

test.each<[string, Component, OperationKey]>([
  ['warehouse', WarehouseForm, 'queryCk'], ['project', ProjectForm, 'queryproject'], ['employee', EmployeeForm, 'getYG'],
])('a %s keeps what was entered in each field of its form, and what is changed there', async (_, form, list) => {
  // The page is large enough to hold the whole list, as the record just saved is expected in its
  // last row.
  const readLast = () => callOperation(service, world, list, { pageindex: 1, pagesize: 10_000 }).resData.rows.at(-1) as object
  const entered = await fill(await openForm(form), 0)
  const stored = await openForm(form, readLast())
  expect(stored.values).toMatchObject(entered)
  const changed = await fill(stored, 1)
  expect((await openForm(form, readLast())).values).toMatchObject(changed)
  expect(await stored.reread!(stored.values)).toMatchObject(changed)
})

test('a visit tells all that was entered of it', async () => {
  const partner = world.partners[0]!
  const entered = await fill(await openForm(VisitForm, undefined, { partner }), 0)
  const { rows } = callOperation(service, world, 'companycrm', { id: partner.id, pageIndex: 1, pageSize: 1000 }).resData
  // The visit is recognised by the text that `fill` made up for its content.
  const told = await draw(VisitDetail, { partner, visit: rows.find(({ content }: Values) => content === entered.content) })
  for (const value of Object.values(entered)) expect(told).toContain(value)
})
