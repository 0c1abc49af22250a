// @vitest-environment node
import { beforeEach, expect, test, vi } from 'vitest'
import type { DemandInfo } from '@/kw/api/generalApi'
import type { RequestOptions } from '@/kw/api/http'
import type { StoredOrder } from '@/kw/api/orderDocApi'
import { headerFacts as demandFacts } from '@/kw/demands/detail/storedDemand'
import { loadDemand, newDemand } from '@/kw/demands/form/demand'
import { changedBody, newBody } from '@/kw/demands/form/demandBody'
import { useDemandHeader } from '@/kw/demands/form/useDemandHeader'
import type { HeaderFacts } from '@/kw/documents/detail/documentDetail'
import { type DocumentView, documentView } from '@/kw/documents/detail/documentView'
import type { Kind } from '@/kw/documents/kinds'
import { type Choice, FieldDisplay } from '@/kw/forms/formFields'
import { formPages, type PageName } from '@/kw/forms/formPages'
import type { HeaderField } from '@/kw/forms/headerFields'
import { changeBody, type ChangedOrder, changedOrder, loadOrder } from '@/kw/orders/change/changedOrder'
import { headerFacts } from '@/kw/orders/detail/storedOrder'
import { convertedBody as convertedOrder } from '@/kw/orders/form/convertedOrder'
import { newOrder, orderBody } from '@/kw/orders/form/newOrder'
import { useOrderHeader } from '@/kw/orders/form/useOrderHeader'
import type { OrderKind } from '@/kw/orders/orderKinds'
import settings from '@/kw/public/settings.json'
import { documentBody } from '@/kw/stock-documents/form/documentBody'
import { newStockDocument } from '@/kw/stock-documents/form/stockDocument'
import { useStockHeader } from '@/kw/stock-documents/form/useStockHeader'
import { convertedBody as convertedTransfer, newTransfer, transferBody } from '@/kw/transfers/form/newTransfer'
import { useTransferHeader } from '@/kw/transfers/form/useTransferHeader'
import { Query } from '@/platform/navigation'
import { answerRequest, callOperation } from './callOperation'
import { demands, statusOf } from './demands'
import { createService, type Service } from './server'
import type { World } from './world'

let service: Service
let world: World

/** Here a form is the list of all fields that companies can have there. */
vi.mock('@/kw/forms/useHeaderForm', () => ({
  useHeaderForm: (_: unknown, { page, fields }: { page: PageName, fields: (display: FieldDisplay) => HeaderField<object>[] }) =>
    fields(new FieldDisplay()).filter(({ column }) => !column || column in formPages[page].columns),
}))
vi.mock('@/kw/forms/useCompanions', () => ({ useCompanions: () => ({}) }))
vi.mock('@/kw/session/requisitioner', () => ({ useRequisitioner: () => false }))
vi.mock('@/kw/api/http', () => ({
  // Reads `service` and `world` when a request is made, not when the mock is set up, so each
  // request reaches the pair that `beforeEach` created last.
  httpRequest: (request: RequestOptions) => answerRequest(service, world, request),
}))

vi.stubGlobal('navigator', { userAgent: '' })

// A new service for each test keeps orders and demands that one test enters out of the next.
beforeEach(() => {
  service = createService({ settings })
  world = service.cloud.worlds[0]!
})

/** Enters something in each field of a form, and in those that a company may add: something else in each round. */
function fill(header: { custom: Record<string, string> }, form: unknown, round: number) {
  // Takes the row whose index is the round, so a list needs two rows for rounds 0 and 1; with
  // fewer, this throws.
  const choice = <Row extends { id: number }>(rows: Row[], name: keyof Row) => ({ id: rows[round]!.id, name: rows[round]![name] })
  const choices: Record<string, unknown> = {
    warehouse: choice(world.warehouses, 'ckName'), from: choice(world.warehouses, 'ckName'),
    to: choice(world.warehouses.toReversed(), 'ckName'), department: choice(world.trees.dep, 'name'),
    partner: choice(world.partners, 'dwName'), project: choice(world.projects, 'name'),
  }
  // A choice by the field's name goes first, then a value by its control, then a text made of name
  // and round. The fourth field (place 3), if a date, gets 2024-01-13 in round 0 and 2024-02-13 in
  // round 1; a number gets 12.5, then 22.5. Adding 10 keeps the day at two digits and sets date
  // fields of one form apart. `??` lets the false of chips in round 1 stand.
  const entered = (form as HeaderField<Record<string, string>>[]).map(({ field, control }, place) => {
    const values: Record<string, unknown> = { date: `2024-0${round + 1}-${place + 10}`, number: `${round + 1}2.5`, chips: round === 0 }
    return [field, choices[field] ?? values[control] ?? `${field} ${round}`]
  })
  // The keys are those the header already has, so a header without custom fields gets none.
  const custom = Object.fromEntries(Object.keys(header.custom).map((key) => [key, `${key} ${round}`]))
  const all: Record<string, unknown> & Pick<typeof header, 'custom'> = { ...Object.fromEntries(entered), custom }
  // Replaces `custom` as a whole. The header and the returned record then share that object, so a
  // later change inside it would show in both.
  Object.assign(header, all)
  return all
}

function without(name: string, form: unknown) {
  return (form as { field: string }[]).filter(({ field }) => field !== name)
}

/** All that the detail of an order says of it. */
function toldOf(kind: OrderKind, orderindex: string): string[] {
  const { ResData } = callOperation(service, world, 'apporderdocinfoquery', { orderindex }) as unknown as { ResData: StoredOrder }
  // Spread into a new object, so that the answer itself stays as it was.
  const order = { ...ResData.orderinfo, isclose: false }
  return textsOf(headerFacts(order, { kind, view: wholeView(kind), captions: [], order }))
}

function wholeView(kind: Kind): DocumentView {
  // Prices, amounts and projects are switched on whatever the view says, since a value that the
  // detail hides could not be found among its texts.
  return { ...documentView(new Query({}, {}), false, kind), showsPrices: true, isQuantityOnly: false, hasProjects: true }
}

function textsOf({ number, figures, rows }: HeaderFacts): string[] {
  // Captions are left out: the tests ask whether a value is told, not under which heading.
  return [number, ...[...figures, ...rows].map(({ value }) => String(value))]
}

function wordsFor(entered: object): string[] {
  // Puts values as the detail words them: a choice by its name, true as 是, anything else as its
  // own text. Custom fields are skipped, as they are an object of their own.
  return Object.entries(entered).filter(([field]) => field !== 'custom')
    .map(([, value]) => value === true ? '是' : String((value as Partial<Choice>).name ?? value))
}

/** A line of a demand that waits to be ordered or transferred. */
function wantedLine() {
  // Just the id ties it to the demand; the goods are the first of the world, whatever the demand's
  // line asks for.
  const { lines: [line] } = demands(world).find((demand) => statusOf(world, demand) === 2)!
  return { hpid: world.goods[0]!.id, msl: 1, requiredetailId: line!.id }
}

/**
 * Loads into a fresh order, so what is compared has come from the service and not from the form
 * that was filled.
 */
async function read(id: number): Promise<ChangedOrder> {
  const order = changedOrder(id)
  await loadOrder(order)
  return order
}

test.each([
  ['purchase', 'cg', false], ['sale', 'xs', false], ['requisition', 'ly', false], ['purchase for a demand', 'cg', true],
] as const)('a %s keeps what was entered in each field of its form, and what is changed there', async (_, kind, isFromDemand) => {
  const order = newOrder()
  const entered = fill(order.header, useOrderHeader(kind, order, { isFromDemand }), 0)
  order.lines = [{ hpid: world.goods[0]!.id, msl: 1 }]
  const { resData } = isFromDemand
    ? callOperation(service, world, 'requiredirectepur', convertedOrder(order.header, [wantedLine()]))
    : callOperation(service, world, 'orderadd', orderBody(kind, order))
  // One operation may answer with an object that holds the id, another with the bare id; a number
  // has no `id`, so `??` falls back to the answer itself.
  const stored = await read(resData.id ?? resData)
  // Matches in part, because a stored header may hold more than was entered.
  expect(stored.header).toMatchObject(entered)
  expect(toldOf(kind, stored.header.number)).toEqual(expect.arrayContaining(wordsFor(entered)))

  // The form for a change may offer other fields than the one for a new order, so it is built
  // again, from the stored order.
  const changed = fill(stored.header, useOrderHeader(kind, stored, { isChange: true }), 1)
  callOperation(service, world, 'orderedit', changeBody(kind, stored))
  // Read once more after the edit. `changed` is spread last and wins; a field that the form for
  // changes lacks must still have its first value.
  expect((await read(Number(stored.id))).header).toMatchObject({ ...entered, ...changed })
})

test('a demand keeps what was entered in each field of its form, and what is changed there', async () => {
  const demand = newDemand()
  // Its number is given, and once it has a type, that stays.
  const entered = fill(demand.header, without('number', useDemandHeader(demand, { isChange: false })), 0)
  demand.lines = [{ hpid: world.goods[0]!.id, msl: 1 }]
  const { id } = callOperation(service, world, 'addrequireorder', newBody(demand)).resData as { id: number }
  // Asks the service anew at each call, so the same function serves before and after the change.
  const told = () => {
    const { resData } = callOperation(service, world, 'apprequireorderdcoinfoquery', { mid: id }) as { resData: DemandInfo }
    return textsOf(demandFacts({ ...resData, isclose: false }, wholeView('cgxq'), []))
  }
  expect(told()).toEqual(expect.arrayContaining(wordsFor(entered)))

  const stored = newDemand()
  await loadDemand(stored, id)
  const form = without('purchaseType', useDemandHeader(stored, { isChange: true }))
  // The number was left out when the demand was filled, so `entered` has nothing for such a field;
  // `expect.anything()` then accepts whatever is there except null and undefined.
  expect(stored.header).toMatchObject(Object.fromEntries(form.map(({ field }) => [field, entered[field] ?? expect.anything()])))
  const changed = fill(stored.header, form, 1)
  callOperation(service, world, 'editrequireorder', changedBody(id, stored))
  // A field left out of the second round, like `purchaseType`, keeps its first value in the merged
  // record and must still be told.
  expect(told()).toEqual(expect.arrayContaining(wordsFor({ ...entered, ...changed })))
})

/**
 * Made once while the module loads and shared by the cases below, so what one case fills in is
 * still there for the next, unlike the world, which is new each time.
 */
const [transfer, stockIn, stockOut] = [newTransfer(), newStockDocument('rk', 'new'), newStockDocument('ck', 'new')]
/** Its type only narrows the choice of warehouses. */
const transferForm = () => without('type', useTransferHeader(transfer))

// The table is built before `beforeEach` has run, hence functions: the form is made inside the
// test, and the body not until `fill` has written to the header it is made from.
test.each([
  ['transfer', transfer, transferForm, () => transferBody(transfer)],
  ['transfer for a demand', transfer, transferForm, () => convertedTransfer(transfer.header, [])],
  ['stock-in', stockIn, () => useStockHeader(stockIn), () => documentBody(stockIn, { atCostPrice: false })],
  ['stock-out', stockOut, () => useStockHeader(stockOut), () => documentBody(stockOut, { atCostPrice: false })],
])('a %s says all that was entered in its form', (_, { header }, form, body) => {
  const { custom, ...entered } = fill(header, form(), 0)
  // Custom values are laid beside the others so that they are looked for too. A choice counts by
  // its id, which is what a body is expected to carry; its name is not looked for.
  const values = Object.values({ ...entered, ...custom }).map((value) => (value as Partial<Choice>).id ?? value)
  // Compares values without their keys, and the body may hold more than these.
  expect(Object.values(body())).toEqual(expect.arrayContaining(values))
})

test.each<[PageName, () => unknown]>([
  ['cg', () => useOrderHeader('cg', newOrder(), {})], ['xs', () => useOrderHeader('xs', newOrder(), {})],
  ['ly', () => useOrderHeader('ly', newOrder(), {})], ['db', () => useTransferHeader(transfer)],
  ['rk', () => useStockHeader(stockIn)], ['ck', () => useStockHeader(stockOut)],
])('what a company can set up about the form "%s" is there, and known to the stand-in', (page, form) => {
  const { columns, displayKey } = formPages[page]
  const known = world.fieldDisplay.filter(({ tablename }) => tablename === displayKey).map(({ clumnname }) => clumnname)
  // A field may have no column, which `flatMap` drops, or a list of them, which it spreads.
  // Sorting makes order irrelevant, but a column that is lacking or named twice fails.
  expect((form() as HeaderField<object>[]).flatMap(({ column }) => column ?? []).sort()).toEqual(Object.keys(columns).sort())
  // Looser than the check above: the world may know further columns for this page, but must not
  // lack one of these.
  expect(known).toEqual(expect.arrayContaining(Object.keys(columns)))
})
