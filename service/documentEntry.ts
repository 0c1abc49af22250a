import { accMul, roundTo, subtr } from '@/platform/decimal'
import { asPrice, decimalPlaces, partOfAmount } from './amounts'
import { exact } from './ledger'
import { byId, may, mayUseWarehouse, setting, today, treeNode, usedBudget } from './lookups'
import type { Fields, Parameters } from './parameters'
import { openAmounts } from './orderProgress'
import { insistOnSerialNos } from './presence'
import { insist } from './reply'
import { placeNamed, UNSHELVED } from './unshelved'
import type { DocumentLine, Goods, Order, StockDocument, User, World } from './world'

/**
 * What those send who do not see prices counts for nothing: their goods keep the price of their order, or get what the company has
 * decided on for goods without a price. So do those of a requisition, which has no prices.
 */
const seePrices = { 1: 122, 2: 124 }

/** What a form says about a stock document. The rest of it (number, state, who entered it) is the server's. */
type StockDocumentEntry = Omit<
  StockDocument, 'id' | 'mvdh' | 'status' | 'lrrid' | 'lrsj' | 'shyj' | 'shr' | 'shsj'
>

/** Reads the body of a stock document, or refuses it. `former` are the lines of the document that it changes. */
export function readEntry(
  world: World, user: User, direction: StockDocument['direction'], query: Parameters, former: DocumentLine[] = [],
): StockDocumentEntry {
  const warehouse = byId(world.warehouses, query.number('ckid'))
  insist(warehouse, '请选择仓库')
  insist(!warehouse.stopped, `仓库${warehouse.ckName}已停用`)
  insist(mayUseWarehouse(user, warehouse.id), '当前账号无此仓库权限')
  const actType = query.text('acttype')
  const dirc = direction === 1 ? '入库' : '出库'
  const type = world.ioTypes.find(({ name, dirc: way }) => name === actType && way === dirc)
  insist(type, `${dirc}类型不存在`)
  const mvdt = readDay(query.text('mvdt'))
  insist(mvdt <= today(world), '单据日期不能晚于今天')
  const order = world.orders.find(({ orderindex }) => orderindex === query.text('orderindex'))
  const lyr = query.text('jhr') || (direction === 2 && order?.dirc === 2 ? applicantOf(world, order) : '')
  insist(lyr || direction === 1 || !type.isLyManagement, `${actType}：请填写收货人，货品将记在其名下`)

  return {
    direction, mType: direction, actType, mvdt, ckid: warehouse.id,
    depid: treeNode(world, 'dep', query.number('depid'))?.id ?? 0,
    dwid: byId(world.partners, query.number('dwid'))?.id ?? 0, dwName: query.text('dwname'),
    lyr, jbr: query.text('jbr'), tel: query.text('tel'), bz: query.text('bz'),
    projectid: query.number('projectid'), orderid: order?.id ?? 0, isTempRk: query.flag('isTempRk'),
    custom: customFields(query.all(), ['res1', 'res2', 'res3', 'res4', 'res5', 'res6', 'res7', 'res8', 'res9']),
    lines: readLines(world, user, direction, query, order, former),
  }
}

/** Who asked for goods gets them, unless somebody else is named. */
function applicantOf(world: World, { sqr, lrrid }: Order): string {
  return sqr || (byId(world.users, lrrid)?.name ?? '')
}

/** Days come with and without leading zeros. */
export function readDay(text: string): string {
  if (!text) return ''
  const [, year, month, day] = /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})/.exec(text) ?? []
  insist(year, '单据日期有误')
  return [year, month!.padStart(2, '0'), day!.padStart(2, '0')].join('-')
}

function readLines(
  world: World, user: User, direction: StockDocument['direction'], query: Parameters, order: Order | undefined, former: DocumentLine[],
): DocumentLine[] {
  const [ckid, project] = [query.number('ckid'), query.number('projectid')]
  const rows = query.list<Fields>('crklist')
  insist(rows.length, '请选择货品')
  // 0 leaves prices to people, 1 is the cost, unless an order agrees on others; where nobody has typed one, 2 is the cost, and 3 the
  // reference price.
  const outPricing = direction === 2 ? setting(world, '全局设置', '成本价出库') : ''
  const typesPrices = may(user, seePrices[direction]) && outPricing !== '1'
  const lines = rows.map((row): DocumentLine => {
    const item = byId(world.goods, Number(row.hpid))
    insist(item, '货品不存在')
    const isNew = !former.some(({ hpid }) => hpid === item.id)
    const comesBack = order?.dirc === 2
    insist(direction === 2 || comesBack || !item.stopped || !isNew, `${item.hpmc}已停用，不能入库`)
    const msl = exact(Number(row.msl))
    insist(msl > 0, `${item.hpmc}：请填写数量`)
    const place = placeNamed(world, ckid, row.kws)
    const batchcode = String(row.batchcode ?? '')
    insist(!batchcode || isKnownBatch(world, item, batchcode), `${item.hpmc}：批次${batchcode}不存在`)
    const part = partOf(rows, row)
    const orderdetailid = Number(row.orderdetailid) || byId(former, Number(row.hpd_id))?.orderdetailid
    const traded = order && order.dirc !== 2 ? order.lines : []
    // Forms send 0 also for a price that nobody has typed. What comes free has paid goods of its kind beside it.
    const mayBeFree = outPricing === '0' || [...rows, ...traded].some((other) => Number(other.hpid) === item.id && hasPrice(other))
    const isNamed = outPricing === '0' || (row.dj ?? '') !== ''
    const isPriced = typesPrices && (hasPrice(row) || (order?.dirc !== 2 && isNamed && mayBeFree))
    const ordered = byId(mayBeFree ? traded : [], orderdetailid ?? 0)
    const known = byId(typesPrices ? [] : former, Number(row.hpd_id)) ?? (ordered && openAmounts(world, order!, ordered))
    const priced = isPriced ? row : known && {
      ...known,
      zj: partOfAmount(world, known.zj, part.whole, known.msl), taxzj: partOfAmount(world, known.taxzj, part.whole, known.msl),
    }
    const reference = direction === 1 ? item.rkckj : outPricing === '3' ? item.ckckj : null
    const amounts = lineAmounts(world, {
      priced, isPriced, msl, part, parts: orderdetailid ? partsOfOrdered(world, rows, orderdetailid) : undefined,
      expected: reference ?? world.ledger.averageCost(item.id, ckid), taxrate: Number((priced ?? row).taxrate) || 0,
    })
    insist(amounts, `${item.hpmc}：金额与数量、单价不符`)
    return {
      id: world.nextId(), hpid: item.id, msl, ...amounts,
      ...place, batchcode, projectid: project > 0 ? project : Math.max(0, Number(row.projectid) || 0),
      serialNos: [],
      bz: String(row.bz ?? ''),
      orderdetailid,
      custom: customFields(row, [
        'Res1', 'Res2', 'Res3', 'Res4', 'Res5', 'Res6', 'Res7', 'Res8', 'Resf1', 'Resf2',
      ]),
    }
  })
  dealSerialNos(world, ckid, lines, rows.map(({ serialNos }) => (Array.isArray(serialNos) ? serialNos.map(String) : [])))
  return lines
}

type Amounts = Pick<DocumentLine, 'dj' | 'zj' | 'taxrate' | 'taxdj' | 'taxzj'>

/**
 * What a line costs by whoever has named its price, which with `isPriced` is the form itself; else what is `expected` of a unit.
 * Nothing, where an amount does not follow from its price.
 */
function lineAmounts(world: World, { priced, isPriced, msl, part, parts, expected, taxrate }: {
  priced: Fields | undefined; isPriced: boolean; msl: number; part: Part; parts?: number; expected: number; taxrate: number
}): Amounts | undefined {
  const amount = (price: number, sent: unknown, isOwed: boolean) =>
    amountOf(world, { msl, ...part, parts, price, sent: Number(sent) || 0, isOwed })
  const price = priced ? Number(priced.dj) || 0 : expected
  const dj = priced ? price : asPrice(world, expected)
  const zj = priced ? amount(dj, priced.zj, isPriced) : partOfAmount(world, expected, msl, 1)
  if (zj === undefined) return undefined
  if (!Number(priced?.taxdj) && !Number(priced?.taxzj)) {
    // Companies without tax send nothing of it, and may begin with it later.
    const taxdj = taxrate ? asPrice(world, accMul(price, 1 + taxrate / 100)) : dj
    return { dj, zj, taxrate, taxdj, taxzj: partOfAmount(world, zj, 100 + taxrate, 100) }
  }
  const taxdj = Number(priced!.taxdj) || 0
  const taxzj = amount(taxdj, priced!.taxzj, isPriced && setting(world, '全局设置', '税率') === '1')
  return taxzj === undefined ? undefined : { dj, zj, taxrate, taxdj, taxzj }
}

function hasPrice({ dj, zj }: { dj?: unknown, zj?: unknown }): boolean {
  return Number(dj) > 0 || Number(zj) > 0
}

export function isKnownBatch(world: World, { id }: Goods, batchcode: string): boolean {
  return world.batches.some((batch) => batch.hpid === id && batch.batchCode === batchcode)
}

/** How closely an amount must follow from a price that was rounded, when it may be made of so many rounded `parts`. */
function tolerance(world: World, msl: number, parts: number): number {
  const half = (itemID: '单价小数位数' | '小数位数') => 0.5 * 10 ** -decimalPlaces(world, itemID)
  return msl * half('单价小数位数') + parts * half('小数位数') + 1e-6
}

/**
 * How often the amounts of an order's line have been rounded with these rows: in the order, and in each line in which it has come or
 * gone. What is left for the last one bears it all.
 */
function partsOfOrdered(world: World, rows: Fields[], orderdetailid: number): number {
  const moved = world.stockDocuments.flatMap(({ lines }) => lines)
  return 1 + [...rows, ...moved].filter((line) => Number(line.orderdetailid) === orderdetailid).length
}

/**
 * An amount stands as it was sent when quantity and price explain it; where none has to be sent, it is computed. A line that was
 * spread over storage locations comes as several rows, each with the amount of the whole: of that each gets its share.
 */
export function amountOf(world: World, { msl, whole = msl, before = 0, isNamed = false, parts = 2, price, sent, isOwed }: {
  msl: number; parts?: number; price: number; sent: number; isOwed: boolean
} & Partial<Part>): number | undefined {
  const places = decimalPlaces(world, '小数位数')
  if (!sent && !isOwed) return roundTo(msl * price, places)
  const distance = (quantity: number) => Math.abs(sent - quantity * price)
  const isPart = whole > msl && (isNamed || distance(msl) > tolerance(world, msl, 2))
  const quantity = isPart ? whole : msl
  // A copy of an order's last delivery knows nothing of those before it.
  const isNear = distance(quantity) * 100 <= sent
  if (distance(quantity) > tolerance(world, quantity, isNear ? Math.max(parts, 5) : parts)) return undefined
  const upTo = (part: number) => roundTo(sent * part / whole, places)
  return isPart ? subtr(upTo(before + msl), upTo(before)) : sent
}

/** What a line moves in all, and in the rows before this one, which may be the part at one storage location. */
interface Part {
  whole: number
  before: number
  /** The row says so itself: it names all locations. */
  isNamed: boolean
}

function partOf(rows: Fields[], row: Fields): Part {
  const named = Array.isArray(row.kwArr) && row.kwArr.length > 1 ? row.kwArr as { name: string, msls: number }[] : undefined
  const mark = ({ hpid, hpd_id, orderdetailid, batchcode, dj, zj, taxzj }: Fields) =>
    JSON.stringify([hpid, hpd_id, orderdetailid, batchcode, dj, zj, taxzj])
  const alike = rows.filter((other) => mark(other) === mark(row))
  const quantities = (named ?? alike).map((part) => Number('msls' in part ? part.msls : part.msl))
  const place = named ? named.findIndex(({ name }) => name === row.kws) : alike.indexOf(row)
  const sum = (some: number[]) => exact(some.reduce((total, msl) => total + msl, 0))
  return { whole: sum(quantities), before: sum(quantities.slice(0, place)), isNamed: Boolean(named) }
}

/**
 * The parts of a line that was spread over storage locations all name the serial numbers of the whole. Each moves only
 * once: from where it lies, as far as that is known. Another line that names it would be left with fewer numbers than pieces.
 */
function dealSerialNos(world: World, ckid: number, lines: DocumentLine[], named: string[][]): void {
  const dealt = new Set<string>()
  const deal = (mayTake: (line: DocumentLine) => (serialNo: string) => boolean) => {
    lines.forEach((line, place) => {
      const free = [...new Set(named[place])].filter((serialNo) => !dealt.has(`${line.hpid} ${serialNo}`)).filter(mayTake(line))
      const own = free.slice(0, line.msl - line.serialNos.length)
      for (const serialNo of own) dealt.add(`${line.hpid} ${serialNo}`)
      line.serialNos.push(...own)
    })
  }
  deal(({ hpid, kwid }) => {
    const present = new Set(world.ledger.serialNos({ hpid, ckid, kwid }))
    return (serialNo) => present.has(serialNo)
  })
  deal(() => () => true)
  lines.forEach(({ hpid, msl, serialNos }, place) => {
    const repeated = serialNos.length < msl
      && named[place]!.find((serialNo, index, all) => !serialNos.includes(serialNo) || all.indexOf(serialNo) < index)
    insist(!repeated, `${byId(world.goods, hpid)!.hpmc}的序列号${repeated}重复`)
  })
}

/** Forms send the fields of a line in lower case, the execution of an order as it holds them. */
export function customFields(row: Fields, keys: string[]): Record<string, string | number> {
  const values = keys.map((key) => [key, row[key] ?? row[key.toLowerCase()]] as const)
  return Object.fromEntries(values.filter(([, value]) => value !== '' && value != null)) as Record<string, string | number>
}

/** Asks, one after the other, whatever the user has not yet agreed to. */
export function insistOnConsent(world: World, entry: StockDocumentEntry, query: Parameters): void {
  insistOnSerialNos(world, entry)
  if (entry.direction === 2) {
    insistOnStock(world, entry, query.flag('isconfirm'))
    insistOnBudget(world, entry, query.flag('isLimitDocComfirm'))
  } else {
    insistOnRoom(world, entry, query.flag('isinsertdoccomfirm'), '是否继续入库？')
  }
}

/** Goods may have an upper limit for their stock. */
export function insistOnRoom(
  world: World, coming: { lines: Pick<DocumentLine, 'hpid' | 'msl'>[] }, mayExceed: boolean, question: string, code = '2',
): void {
  const over = totalsByGoods(world, coming).find(({ item, msl }) =>
    item.hpsx !== null && world.ledger.stockOf({ hpid: item.id }) + msl > item.hpsx)
  insist(!over || mayExceed, `${over?.item.hpmc}入库后将超出库存上限，${question}`, code)
}

/** Goods may have a budget for the year. */
export function insistOnBudget(
  world: World, leaving: { lines: Pick<DocumentLine, 'hpid' | 'msl'>[] }, mayExceed: boolean, question = '是否继续出库？',
): void {
  const used = usedBudget(world)
  const over = totalsByGoods(world, leaving).find(({ item, msl }) =>
    item.cklimitmsl !== null && msl > exact(item.cklimitmsl - (used.get(item.id) ?? 0)))
  insist(!over || mayExceed, `${over?.item.hpmc}超出出库限额，${question}`, '4')
}

type Taken = Pick<DocumentLine, 'hpid' | 'kwid' | 'isUnshelved' | 'batchcode' | 'msl'>

/** What is about to leave a warehouse. */
interface Leaving {
  ckid: number
  lines: Taken[]
}

/** The company may let stock fall below zero, forbid it, or want to be asked. */
export function insistOnStock(world: World, entry: Leaving, isForced: boolean, question = '，是否强制出库？'): void {
  const policy = setting(world, '全局设置', '禁止负库存')
  if (policy === '2' || (policy !== '1' && isForced)) return
  const wanted = new Map<string, Taken>()
  for (const { hpid, kwid, isUnshelved, batchcode, msl } of entry.lines) {
    const key = [hpid, kwid, isUnshelved, batchcode].join('|')
    wanted.set(key, { hpid, kwid, isUnshelved, batchcode, msl: exact((wanted.get(key)?.msl ?? 0) + msl) })
  }
  for (const { hpid, kwid, isUnshelved, batchcode, msl } of wanted.values()) {
    const place = { hpid, ckid: entry.ckid, ...(kwid || isUnshelved) && { kwid }, ...batchcode && { batchcode } }
    const stock = world.ledger.stockOf(place)
    const where = isUnshelved ? UNSHELVED : byId(world.locations, kwid)?.name ?? byId(world.warehouses, entry.ckid)!.ckName
    const shortage = `${byId(world.goods, hpid)!.hpmc}在${where}库存不足，现有${stock}，出库${msl}`
    insist(stock >= msl, policy === '1' ? shortage : shortage + question, policy === '1' ? '-1' : '0')
  }
}

/** Goods that stand on several lines count together. */
export function totalsByGoods(
  world: World, { lines }: { lines: Pick<DocumentLine, 'hpid' | 'msl'>[] },
): { item: Goods; msl: number }[] {
  const sums = new Map<number, number>()
  for (const { hpid, msl } of lines) sums.set(hpid, exact((sums.get(hpid) ?? 0) + msl))
  return [...sums].map(([hpid, msl]) => ({ item: byId(world.goods, hpid)!, msl }))
}
