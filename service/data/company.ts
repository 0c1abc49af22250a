/*
 * Turns a plan into a complete World held in memory: trees, people and warehouses first, then
 * goods, then a made-up past with its stock. Later steps read what earlier ones put into the
 * world: the history needs goods and locations, and the limits need the stock that the history
 * left. The steps share one id counter and one random source, so moving a step changes the ids
 * given after it. A brand-new company goes through the same construction with an almost empty plan
 * and is stripped afterwards.
 */
import { parseTime } from '@/platform/dates'
import { Ledger } from '@/service/ledger'
import { byId } from '@/service/lookups'
import type { Features, Goods, IoType, Location, TreeNode, User, World } from '@/service/world'
import { handOutAssets } from './assets'
import { catalogue, createGoods, moreEntries } from './catalogue'
import { seedDocuments } from './documents'
import { createPartners, createPeople, createProjects, departments, partnerTypes, projectTypes } from './people'
import { drawGoods } from './pictures'
import { createRandom } from './random'
import { allRights, keeperRights, noRights, rightsText, simpleAccountRights } from './rights'
import {
  seedCustomFields, seedFieldDisplay, seedOptions, seedSettings, type SettingChoices, systemOptions,
} from './settings'

/**
 * With documents at 0 there is no past at all: no history, limits, unshelved goods or handed-out
 * assets. Otherwise users needs at least one entry, because the first one is entered as the author
 * of the documents.
 */
interface CompanyPlan extends SettingChoices {
  id: number
  companyName: string
  accountName: string
  /**
   * One row makes four locations. The warehouse at position n takes its keeper from the person at
   * position n, so there must be as many people as warehouses.
   */
  warehouses: { name: string; rows: number; stopped?: boolean }[]
  /** How many of the catalogue's types of goods the company trades in. */
  types: number
  /**
   * How far the past reaches back; the goods are created a day before it begins.
   */
  days: number
  documents: number
  users: ('admin' | 'keeper' | 'viewer' | 'requisition' | 'refused' | '体验用户')[]
  features?: Partial<Features>
}

export interface Surroundings {
  digest: (password: string) => string
  now: () => Date
  /** Size of the catalogue, for measurements. */
  goods?: number
}

const password = 'quillstock'

/** Who gets goods by it keeps them. */
const ASSETS_OUT = '资产领用'

/**
 * A type with isDefault set gets isshow false. The names are keys: warehouses and documents refer
 * to a type by name, and its number prefix is found that way.
 */
const ioTypes: [dirc: IoType['dirc'], name: string, dhPrev: string, isDefault: boolean][] = [
  ['入库', '采购入库', 'RK-', false], ['入库', '退货入库', 'TH-', false], ['入库', '其他入库', 'QR-', false],
  ['入库', '盘盈入库', 'PY-', true], ['入库', '调拨入库', 'DR-', true],
  ['出库', '销售出库', 'CK-', false], ['出库', '领用出库', 'LC-', false], ['出库', '其他出库', 'QC-', false],
  ['出库', '盘亏出库', 'PK-', true], ['出库', '调拨出库', 'DC-', true], ['出库', ASSETS_OUT, 'ZL-', false],
]

export function createCompany(plan: CompanyPlan, { digest, now, goods = 0 }: Surroundings): World {
  const random = createRandom(plan.id)
  // Company 3 hands out 300001, 300002 and so on, so the ids of two companies stay apart up to
  // 100000 each.
  let lastId = plan.id * 100000
  const nextId = () => ++lastId

  /** Nodes of a two-level tree. */
  function tree(levels: Record<string, string[]>): TreeNode[] {
    return Object.entries(levels).flatMap(([name, children], place) => {
      // A parent's index begins the index of its children, as 0001. does 0001.0002., and the
      // padding makes sorting as text follow the tree.
      const parent = { id: nextId(), pid: 0, name, index: `${String(place + 1).padStart(4, '0')}.` }
      return [parent, ...children.map((child, index) => ({
        id: nextId(), pid: parent.id, name: child, index: `${parent.index}${String(index + 1).padStart(4, '0')}.`,
      }))]
    })
  }

  const types = Object.fromEntries(Object.entries(catalogue).slice(0, plan.types))
  const trees = {
    dep: tree(departments),
    hplx: tree(Object.fromEntries(Object.entries(types).map(([name, groups]) => [name, Object.keys(groups)]))),
    dwlx: tree(partnerTypes),
    xmlxdy: tree(projectTypes),
  }
  // Takes the first node of that name on either level, so a name should occur once in a tree; 0
  // stands for not found.
  const idIn = (nodes: TreeNode[], name: string) => nodes.find((node) => node.name === name)?.id ?? 0
  const people = createPeople(nextId, random)
  const warehouses = plan.warehouses.map(({ name, stopped = false }, index) => ({
    id: nextId(), ckName: name, userName: people[index]!.name, phone: people[index]!.phone,
    inact: '采购入库', outact: '销售出库', bz: '', stopped,
  }))
  const created = new Date(now())
  created.setDate(created.getDate() - plan.days - 1)

  // The ledger's callback looks at world when it is called, not here, which is why it may refer to
  // an object still being built. The plan's features are spread last and override the defaults.
  const world: World = {
    id: plan.id,
    companyName: plan.companyName,
    accountName: plan.accountName,
    isNew: false,
    now,
    nextId,
    ledger: new Ledger((hpid) => byId(world.goods, hpid)?.rkckj ?? 0),
    users: plan.users.map((userid, index) => createUser(userid, {
      id: nextId(), passwordDigest: digest(password),
      // The trial account is everybody's: no phone number leads to it.
      phoneNo: userid === '体验用户' ? '' : `1370000000${index + 1}`,
      ckids: userid === 'keeper' ? [warehouses[0]!.id] : 'all', depid: trees.dep[1]!.id,
    })),
    features: {
      isStartMultilingual: false, isStartMultiManagement: true, isStartPurRequrie: true, isStartTranstion: true,
      isstratkw: true, isprojectmanagement: true, isLchgl: true, isPubLicUserSeting: true, ...plan.features,
    },
    settings: seedSettings(plan),
    customFields: seedCustomFields(),
    options: seedOptions(),
    fieldDisplay: seedFieldDisplay(),
    warehouses,
    locations: plan.warehouses.flatMap(({ rows }, index) => shelves(rows, warehouses[index]!.id, nextId)),
    goods: [],
    limits: [],
    batches: [],
    projects: createProjects(nextId, (name) => idIn(trees.xmlxdy, name), parseTime(created)!),
    people,
    partners: createPartners(nextId, random, (name) => idIn(trees.dwlx, name), people[0]!),
    ioTypes: ioTypes.map(([dirc, name, dhPrev, isDefault]) => ({
      id: nextId(), name, dirc, dhPrev, describle: '', isDefault, isshow: !isDefault, isHpLb: false,
      isLyManagement: name === ASSETS_OUT,
    })),
    trees,
    pictures: [],
    stockDocuments: [],
    transfers: [],
    stockCounts: [],
    orders: [],
  }

  // created is shared with the loop below, which moves it on; parseTime makes it text here, so an
  // item keeps its own time. Goods added after that loop all get the last one.
  function addGoods(entry: Parameters<typeof createGoods>[0], lbid: number): Goods {
    const place = { id: nextId(), place: world.goods.length + 1, lbid, created: parseTime(created)! }
    const item = createGoods(entry, place, random)
    world.goods.push(item)
    return item
  }

  for (const groups of Object.values(types)) {
    for (const [group, entries] of Object.entries(groups)) {
      for (const entry of entries) {
        created.setMinutes(created.getMinutes() + 1)
        const item = addGoods(entry, idIn(trees.hplx, group))
        // The plan can switch these flags off but not on. It has to happen before the history,
        // which gives out batches and serial numbers by them.
        item.isStartBatch &&= plan.batches
        item.isNeedSerialNo &&= plan.serialNos
      }
    }
  }
  // Drawn before the extra goods are added below, which therefore get no picture.
  world.pictures = world.goods.map(drawGoods)
  if (plan.documents) {
    seedDocuments(world, random, plan)
    // Has to follow the history, whose stock it measures, and comes before the unshelved goods,
    // which are not reckoned into the limits.
    setLimits(world)
    addUnshelvedGoods(world)
    if (world.features.isLchgl) handOutAssets(world)
    // The newest row is still empty.
    world.locations.push(...shelves(plan.warehouses[0]!.rows + 1, warehouses[0]!.id, nextId).slice(-4))
  }

  const leaves = trees.hplx.filter(({ pid }) => pid)
  // goods is the total wanted: 1000 with 45 present makes 955 more. The list is built once, so
  // world.goods growing in the loop does not shorten it.
  for (const entry of moreEntries(Math.max(0, goods - world.goods.length))) {
    const item = addGoods(entry, random.pick(leaves).id)
    for (const { id: ckid } of warehouses.slice(0, 2)) {
      // Goes straight into the ledger with no document behind it; the warehouse must have a
      // location to pick.
      world.ledger.book({
        hpid: item.id, ckid, kwid: random.pick(world.locations.filter((location) => location.ckid === ckid)).id,
        msl: random.whole(1, 500), dj: item.rkckj ?? 0, date: item.created, kind: 'qc', dactype: '期初库存',
      })
    }
  }
  return world
}

/** With a warehouse and with what the system brings along, but without all that makes the other companies look alive. */
export function createNewCompany(id: number, companyName: string, surroundings: Surroundings): World {
  // goods is set to undefined so that the default of 0 applies; with no types there would be no
  // group to put extra goods in.
  const world = createCompany({
    id, companyName, accountName: companyName, audit: false, batches: false, serialNos: false, tax: false,
    warehouses: [{ name: '默认仓库', rows: 0 }], types: 0, days: 0, documents: 0, users: [],
    features: { isStartMultilingual: true },
  }, { ...surroundings, goods: undefined })
  // The people can go only now, since the construction draws on them for the warehouse and the
  // partners. The clone keeps changes to this company's options out of systemOptions.
  return Object.assign(world, {
    isNew: true, people: [], partners: [], projects: [],
    trees: { ...world.trees, dep: [], xmlxdy: [] },
    customFields: seedCustomFields({}), fieldDisplay: seedFieldDisplay({}), options: structuredClone(systemOptions),
  })
}

function createUser(
  userid: CompanyPlan['users'][number],
  common: Pick<User, 'id' | 'passwordDigest' | 'phoneNo' | 'ckids' | 'depid'>,
): User {
  // Keyed by all the user kinds, so a kind added to the plan does not compile until it is
  // described here.
  const kinds: Record<typeof userid, Pick<User, 'name' | 'rights' | 'isPublic' | 'isLy'>> = {
    admin: { name: '管理员', rights: allRights, isPublic: false, isLy: false },
    体验用户: { name: '体验用户', rights: allRights, isPublic: false, isLy: false },
    keeper: {
      name: '王仓管',
      rights: keeperRights,
      isPublic: false, isLy: false,
    },
    viewer: { name: '访客', rights: noRights, isPublic: false, isLy: false },
    requisition: { name: '领用员', rights: rightsText(...simpleAccountRights), isPublic: true, isLy: true },
    refused: { name: '停用简易账号', rights: noRights, isPublic: true, isLy: false },
  }
  return { ...common, ...kinds[userid], userid, groupId: 0, stopped: false, icon: '' }
}

/** Shelves A, B, C … with four places each. */
function shelves(rows: number, ckid: number, nextId: () => number): Location[] {
  // Place 5 is the second one on the second shelf, B-02. Letters last for 26 rows; no rows give no
  // locations.
  return Array.from({ length: rows * 4 }, (_, place) => ({
    id: nextId(), ckid, name: `${String.fromCharCode(65 + Math.floor(place / 4))}-0${(place % 4) + 1}`, bz: '', stopped: false,
  }))
}

/** Every sixth item has too little, every ninth too much, the others are within their limits. */
function setLimits(world: World): void {
  world.goods.forEach((item, index) => {
    if (item.stopped || index % 5 === 4) return
    const stock = world.ledger.stockOf({ hpid: item.id })
    // With 100 in stock, index 0 gets a lower limit of 160, index 1 an upper limit of 80, and an
    // ordinary item 30 and 400. The two exceptions never meet: multiples of six divide by three,
    // while 1, 10 and 19 do not.
    item.hpxx = Math.round(index % 6 === 0 ? stock * 1.5 + 10 : stock * 0.3)
    item.hpsx = Math.round(index % 9 === 1 ? stock * 0.8 : stock * 3 + 100)
    if (index === 2) item.cklimitmsl = 50
  })
  // One item is low in every warehouse.
  for (const { id: ckid, stopped } of world.warehouses) {
    if (stopped) continue
    const hpid = world.goods[0]!.id
    // Set from the stock of this warehouse, so it is 20 short: 100 there gives limits of 120 and
    // 1200.
    const lowerLimit = Math.round(world.ledger.stockOf({ hpid, ckid }) + 20)
    world.limits.push({ hpid, ckid, upperLimit: lowerLimit * 10, lowerLimit })
  }
}

/** Have just arrived and lie on no location yet. */
function addUnshelvedGoods(world: World): void {
  for (const [name, msl] of [['卷尺', 8], ['膨胀螺栓', 240], ['订书机', 12]] as const) {
    const item = world.goods.find(({ hpmc }) => hpmc === name)
    // A company with fewer types may not trade in these goods.
    if (!item) continue
    world.ledger.book({
      hpid: item.id, ckid: world.warehouses[0]!.id, msl, dj: item.rkckj ?? 0, date: parseTime(world.now())!,
      kind: 'qc', dactype: '期初库存',
    })
  }
}
