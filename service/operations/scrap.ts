/*
 * Keeps write-off documents of two kinds, scrap and loss, and serves the scrap warehouses and the
 * goods that people hold. Most handlers come from factories that take the kind, which selects the
 * rights, the picture owner and the names of request fields. A saved document starts at status 1;
 * an audit moves it to 3 when refused or 4 when passed, and executing a scrap moves it to 5. Goods
 * leave through `take`, for a loss during the audit and for a scrap only on execution. Revoking
 * gives them back and returns the document to 1.
 */
import { insistOnStock, readDay } from '@/service/documentEntry'
import { exact } from '@/service/ledger'
import {
  byId, contains, creatorOf, departmentName, goodsOf, goodsRows, hasTexts, insistOnRight, isBelow, isWithin, may, mayUseWarehouse,
  picturesOf, shownIn, thumbnailOf, timestamp, today, treeNode, warehouseName,
} from '@/service/lookups'
import { type Fields, Parameters } from '@/service/parameters'
import { compare, insist, ok, page, rowsOfPage } from '@/service/reply'
import type { Goods, User, World } from '@/service/world'
import {
  type Asset, assetsOf, giveBack, isDone, scrapStock, scrapWarehouses, stockOutOf, takeGoods, type WriteOff, type WriteOffLine,
  writeOffNumber, writeOffs,
} from '@/service/writeOffs'
import { defineOperations, type Handler, type ServiceRequest } from './define'
import { completeAddress, pictureRow, removePictures, storePicture } from './pictures'

type Kind = WriteOff['kind']

/**
 * A loss has no `execute` right, because its audit takes the goods in the same step.
 */
const rights = {
  scrap: { add: 211, audit: 213, execute: 214, edit: 225, remove: 226, revoke: 227 },
  loss: { add: 215, audit: 217, edit: 228, remove: 229, revoke: 230 },
} as const

/** In requests, the fields of each kind begin with its name. */
const pictureOwner = { scrap: 13, loss: 14 } as const

/**
 * Each name is a counter in the reply, each number the status it counts. Status 4 means waiting
 * for execution for a scrap but finished for a loss, hence the two tables.
 */
const counters = {
  scrap: { waitChecktotal: 1, checkingTotal: 2, noPassTotal: 3, waitExecuteTotal: 4, finishTotal: 5 },
  loss: { waitChecktotal: 1, checkingTotal: 2, noPassTotal: 3, finishTotal: 4 },
} as const

export const scrapOperations = defineOperations({
  getscrap: list('scrap'),
  getloss: list('loss'),
  getscrapmain: header('scrap'),
  getlossmain: header('loss'),
  getscrapdetail: lines('scrap'),
  getlossdetail: lines('loss'),
  addorupdatescrapapp: save('scrap'),
  addorupdatelossapp: save('loss'),
  uploadscrapfiles: takePicture('scrap'),
  uploadlossfiles: takePicture('loss'),
  verifyscrap: audit('scrap'),
  verifyloss: audit('loss'),
  cancelscrap: revoke('scrap'),
  cancelloss: revoke('loss'),
  delscrap: remove('scrap'),
  delloss: remove('loss'),

  executescrap(request) {
    const { query, user } = request
    insistOnRight(user, rights.scrap.execute)
    const record = recordIn(request, 'scrap', ({ id }) => id === query.number('id'))
    insist(record.status === 4, `${record.orderIndex}不是待执行状态`)
    // The goods are taken before the status changes, so when the stock check refuses, the document
    // stays at 4 and can be executed later.
    take(request, record)
    record.status = 5
    return ok(null, { msg: '执行成功' })
  },

  getscrapreason: ({ world }) => ok({ rows: (world.options['报废原因'] ?? []).map((reason) => ({ reason })) }),

  /** People who hold something. */
  getlyman({ user, world }) {
    // The set names a person once, however many goods they hold; holdings used up to 0 do not
    // count.
    const holders = new Set(assetsFor(world, user).filter(({ lymsl }) => lymsl > 0).map(({ lyMan }) => lyMan))
    return ok({ rows: [...holders].map((lyMan) => ({ lyMan })) })
  },

  getlyhpinfo({ query, user, world }) {
    const held = assetsFor(world, user)
      .filter(({ lyMan, lymsl }) => lymsl > 0 && lyMan === query.text('lyMan'))
      .filter((asset) => isFound(world, asset, query.text('lyHpInfo'), query.text('category')))
      .filter(({ hpid, code }) => {
        const { hptm, hpbm } = byId(world.goods, hpid)!
        // Unlike the text search above, this one wants an exact match with one of the three codes,
        // and it applies only if the request sends `hptm`.
        return !query.has('hptm') || [hptm, hpbm, code].includes(query.text('hptm'))
      })
    // The fields of the asset come last and win over facts of the same name.
    return page(held.map((asset) => ({ ...goodsFacts(world, user, asset.hpid), ...asset })), query)
  },

  querymanagement(request) {
    const { query, user, world } = request
    const wanted = query.text('useman').trim()
    // Users may look up their own name freely; any other text, even part of their own name, needs
    // right 165.
    insist(wanted === user.name || may(user, 165), '当前账号无此权限')
    // The user's own name is compared exactly, because a search by part would let Li see what Lin
    // holds without the right. Holders of the right search by part of a name.
    const found = assetsOf(world)
      .filter(({ lyMan }) => wanted === user.name ? lyMan === wanted : contains(wanted, lyMan))
      .filter((asset) => isFound(world, asset, query.text('complexstr'), query.text('hplbindex')))
      .filter(({ code, lymsl }) => contains(query.text('propertyCode'), code) && (!query.flag('iskcslthanzero') || lymsl > 0))
      .toReversed()
    return page(found.map((asset) => {
      const facts = goodsFacts(world, user, asset.hpid)
      // An empty picture path stays empty instead of being completed to an address.
      return { ...facts, ...asset, imageUrl: facts.imageUrl && completeAddress(request, facts.imageUrl) }
    }), query)
  },

  getscrapwarehouse: ({ query, world }) =>
    page(scrapWarehouses(world).filter(({ ckmc }) => contains(query.text('queryStr'), ckmc)), query),

  addorupdatescrapwarehouse({ query, user, world }) {
    insist(!user.isPublic, '当前账号无此权限')
    const all = scrapWarehouses(world)
    const ckmc = query.text('ckmc')
    const known = byId(all, query.number('id'))
    // An id that is sent must exist; only a request without one creates a warehouse.
    insist(known || !query.has('id'), '仓库不存在')
    insist(ckmc.trim(), '请输入仓库名称')
    // The name is stored as typed, so both sides are trimmed for the comparison. Leaving out
    // `known` lets a warehouse be saved again under its own name.
    insist(!all.some((other) => other !== known && other.ckmc.trim() === ckmc.trim()), `仓库${ckmc.trim()}已存在`)
    const fields = { ckmc, fzr: query.text('fzr'), tel: query.text('tel'), bz: query.text('bz'), ckStop: query.flag('ckStop') }
    if (known) Object.assign(known, fields)
    else all.push({ id: world.nextId(), ...fields })
    return ok()
  },

  delscrapwarehouse({ query, user, world }) {
    insist(!user.isPublic, '当前账号无此权限')
    const all = scrapWarehouses(world)
    const unwanted = byId(all, query.number('delId'))
    insist(unwanted, '仓库不存在')
    // Both this test and the next are needed: a document names its warehouse from the day it is
    // entered, before any goods lie there.
    insist(!scrapStock(world, unwanted.id).size, `${unwanted.ckmc}还有报废货品，不能删除`)
    const named = writeOffs(world).find(({ scrapWarehouse }) => scrapWarehouse === unwanted.id)
    // The message is built even when no document was found, which is why it reads
    // `named?.orderIndex`.
    insist(!named, `报废单${named?.orderIndex}使用了${unwanted.ckmc}，不能删除`)
    all.splice(all.indexOf(unwanted), 1)
    return ok()
  },

  /** Goods that lie in scrap warehouses. */
  getscrapwarehousehp({ query, user, world }) {
    const stock = scrapStock(world, query.number('ckid'))
    // Only goods with an entry in `stock` pass, and the lookup of `totalNum` below relies on that.
    // They come with the highest id first unless `orderfiled` is 2, which sorts by `hpbm`,
    // descending if `dirction` is 2.
    const found = goodsOf(world, user)
      .filter((item) => stock.has(item.id) && contains(query.text('hpInfo'), item.hpmc, item.hpbm, item.ggxh)
        && isBelow(world, 'hplx', item.lbid, query.text('LBIndex')) && hasTexts(item, query))
      .toSorted(query.number('orderfiled') === 2
        ? (one, other) => compare(one.hpbm, other.hpbm) * (query.number('dirction') === 2 ? -1 : 1)
        : (one, other) => other.id - one.id)
    // The facts are gathered for the rows of one page only, while the total counts all that was
    // found.
    const rows = rowsOfPage(found, query).map(({ id }) => ({ ...goodsFacts(world, user, id), totalNum: stock.get(id)!.msl }))
    return ok({ rows, total: found.length })
  },
})

/** Simple accounts see what they have entered themselves, the others what concerns their warehouses. */
function isSeen(user: User, { orgin, ckid, lrrid }: WriteOff): boolean {
  // Only `orgin` 2 takes goods from a warehouse of `world.warehouses`; `readMain` stores `ckid` 0
  // for the others, so there is no warehouse right to test.
  return user.isPublic ? lrrid === user.id : orgin !== 2 || mayUseWarehouse(user, ckid)
}

/**
 * Finds one document for the handlers below and applies `isSeen` to it. A document that is hidden
 * from the user gets the same message as one that does not exist. The kind is tested too, so the
 * rights for losses cannot reach a scrap by its id.
 */
function recordIn({ user, world }: ServiceRequest, kind: Kind, is: (record: WriteOff) => boolean): WriteOff {
  const record = writeOffs(world).find((other) => other.kind === kind && is(other))
  insist(record && isSeen(user, record), '单据不存在')
  return record
}

function assetsFor(world: World, user: User): Asset[] {
  // Simple accounts get only what stands under their own name.
  return assetsOf(world).filter(({ lyMan }) => !user.isPublic || lyMan === user.name)
}

function isFound(world: World, { hpid, code }: Asset, text: string, type: string): boolean {
  const { hpmc, hpbm, hptm, ggxh, lbid } = byId(world.goods, hpid)!
  return contains(text, hpmc, hpbm, hptm, ggxh, code) && isBelow(world, 'hplx', lbid, type)
}

/** What these lists tell of an item, in lower case. */
function goodsFacts(world: World, user: User, hpid: Goods['id']) {
  const item = byId(world.goods, hpid)!
  // `goodsRows` works on lists, so the single item goes in as a list and its only row is taken
  // out.
  const [row] = goodsRows(world, user, [item])
  const picture = String(row!.ImageURL)
  return {
    hpid, hpmc: item.hpmc, hpbm: item.hpbm, ggxh: item.ggxh, jldw: item.jldw, lbs: row!.LBS, ...shownIn(row),
    imageURL: picture, imageUrl: picture, compressImageURL: row!.CompressImageURL,
  }
}

function list(kind: Kind): Handler {
  return ({ query, user, world }) => {
    // The status is not applied yet, because the counters need every status. With three documents
    // at status 1 and two at 3, asking for 3 lists two rows while the counters still say 3 and 2.
    // Newest entries come first, and equal times are settled by the higher id.
    const found = writeOffs(world)
      .filter((record) => record.kind === kind && isSeen(user, record) && matches(world, user, record, query))
      .toSorted((one, other) => compare(other.lrsj, one.lrsj) || other.id - one.id)
    const status = query.number('status')
    return page(found.filter((record) => !status || record.status === status).map((record) => cardRow(world, record)), query, {
      data: Object.fromEntries(Object.entries(counters[kind]).map(([name, counted]) =>
        [name, found.filter((record) => record.status === counted).length])),
    })
  }
}

/** Everything that the request narrows the list to, but for the status, by which the documents are counted. */
function matches(world: World, user: User, record: WriteOff, query: Parameters): boolean {
  const { orderIndex, lrsj, orgin, ckid, lyMan, scrapWarehouse, depid, reason, note, lrrid } = record
  const creator = creatorOf(world, record)
  // A missing field narrows nothing, but a 0 that is sent is compared as 0. Note the names below:
  // `ckid` in the request means the scrap warehouse, and `orginCkId` the warehouse the goods come
  // from.
  const isAt = (name: string, value: number) => !query.has(name) || query.number(name) === value
  return contains(query.text('orderIndexOrLrr'), orderIndex, creator) && contains(query.text('orderIndex'), orderIndex)
    && isWithin(lrsj.slice(0, 10), query, 'beginTime', 'endTime')
    && isAt('orgin', orgin) && isAt('ckid', scrapWarehouse) && isAt('departmentId', depid) && isAt('orginCkId', ckid)
    && (!query.has('lrr') || creator === query.text('lrr')) && (!query.has('lyMan') || lyMan === query.text('lyMan'))
    && (!query.has('reason') || reason === query.text('reason')) && contains(query.text('note'), note)
    && (!query.flag('isMyDoc') || lrrid === user.id)
}

function cardRow(world: World, record: WriteOff) {
  // `audit` is renamed because a function of this file has that name. Until there is a verdict its
  // three fields are sent as null, since JSON would drop undefined ones.
  const { id, kind, orderIndex, status, lrsj, scrapWarehouse, orgin, audit: verdict } = record
  return {
    id, orderIndex, status, lrTime: lrsj, lrr: creatorOf(world, record), ckName: byId(scrapWarehouses(world), scrapWarehouse)?.ckmc ?? '',
    orgin, detailTotal: record.lines.length,
    compressImageURLs: picturesOf(world, pictureOwner[kind], id).map(({ path }) => thumbnailOf(path)),
    shyj: verdict?.remark ?? null, shr: verdict?.by ?? null, shdt: verdict?.at ?? null,
  }
}

function header(kind: Kind): Handler {
  return (request) => {
    const { query, world } = request
    const record = recordIn(request, kind, ({ orderIndex }) => orderIndex === query.text('orderIndex'))
    const { id, orderIndex, mvdt, orgin, ckid, lyMan, scrapWarehouse, depid, reason, note, operateOrgin, lrsj, status } = record
    // `orginName` is a person when `orgin` is 1 and a warehouse otherwise. `ckOrder` stays empty
    // as long as no stock-out document belongs to the record.
    return ok({
      id, orderIndex, mvdt, orgin, orginId: ckid, orginName: orgin === 1 ? lyMan : warehouseName(world, ckid),
      ckId: scrapWarehouse, ckName: byId(scrapWarehouses(world), scrapWarehouse)?.ckmc ?? '',
      departmentId: depid || null, department: departmentName(world, depid), reason, note, operateOrgin,
      lrr: creatorOf(world, record), lrTime: lrsj, status, ckOrder: stockOutOf(world, record)?.mvdh ?? '',
      pics: picturesOf(world, pictureOwner[kind], id).map(pictureRow),
    })
  }
}

/** By the number of the document or, for its form, by its id. */
function lines(kind: Kind): Handler {
  return (request) => {
    const { query, user, world } = request
    const wanted = query.number(`${kind}Id`)
    const record = recordIn(request, kind, ({ id, orderIndex }) => wanted ? id === wanted : orderIndex === query.text('orderIndex'))
    // Only lines taken from a person's holdings point to an asset, so for other origins the list
    // stays empty and `code` undefined.
    const assets = record.orgin === 1 ? assetsOf(world) : []
    return page(record.lines.map((line) => {
      const code = assets.find(({ movedId }) => movedId === line.movedId)?.code
      return { ...goodsFacts(world, user, line.hpid), ...line, code }
    }), query)
  }
}

/** A new document, or a new version of one that was not approved yet. */
function save(kind: Kind): Handler {
  return (request) => {
    const { query, user, world } = request
    // The main fields arrive as a nested object; wrapping them lets them be read like those of a
    // query.
    const main = new Parameters((query.value(`${kind}AddOrUpdateMain`) ?? {}) as Fields)
    const id = main.number(`${kind}Id`)
    // The id decides between the two rights: 0 means a new document, anything else an edit.
    insistOnRight(user, id ? rights[kind].edit : rights[kind].add)
    const known = id ? recordIn(request, kind, (record) => record.id === id) : undefined
    // Only a document that waits or was refused may change. From status 4 on it has to be revoked
    // first.
    insist(!known || known.status === 1 || known.status === 3, `${known?.orderIndex}已审核，不能修改`)
    const entry = readMain(world, user, kind, main)
    // An existing document keeps its number, whatever the request says. A new one takes the number
    // typed in, or a generated one if that is blank.
    const orderIndex = known?.orderIndex ?? (main.text('orderIndex').trim() || writeOffNumber(world, { kind, mvdt: entry.mvdt }))
    // The number must be unique among scraps and losses together.
    insist(!writeOffs(world).some((other) => other !== known && other.orderIndex === orderIndex), `单号${orderIndex}已存在`)
    // Saving starts the audit afresh: status 1 and no verdict, even if the document had been
    // refused. The id, the creator and the time of entry stay those of the first version.
    const record: WriteOff = {
      ...entry, kind, orderIndex, status: 1,
      id: known?.id ?? world.nextId(), lrrid: known?.lrrid ?? user.id, lrsj: known?.lrsj ?? timestamp(world),
      audit: undefined, lines: readLines(world, query.list<Fields>(`${kind}AddOrUpdateDetailList`), entry, known?.lines),
    }
    // The record is changed in place, so it remains the same object in the list.
    if (known) Object.assign(known, record)
    else writeOffs(world).push(record)
    const kept = query.ids('remainimgids')
    const stored = picturesOf(world, pictureOwner[kind], record.id).map((picture) => picture.id)
    // Stored pictures that the request does not name in `remainimgids` are removed. This comes
    // after all checks, so a refused save loses none.
    removePictures(world, stored.filter((picture) => !kept.includes(picture)))
    return ok(record.id, { msg: '保存成功' })
  }
}

function readMain(world: World, user: User, kind: Kind, main: Parameters) {
  const mvdt = readDay(main.text('mvdt'))
  insist(mvdt && mvdt <= today(world), '单据日期有误')
  const orgin = main.number('orgin') as WriteOff['orgin']
  // Origin 3 exists only for losses and names neither a warehouse nor a person.
  insist(orgin === 1 || orgin === 2 || (orgin === 3 && kind === 'loss'), '来源有误')
  // What does not belong to the chosen origin is stored as 0 or empty, even if the request sends
  // it. `take` and `isSeen` decide by `orgin` and can count on that.
  const ckid = orgin === 2 ? main.number('orginId') : 0
  insist(orgin !== 2 || (byId(world.warehouses, ckid) && mayUseWarehouse(user, ckid)), '请选择来源仓库')
  const lyMan = orgin === 1 ? main.text('lyMan') : ''
  insist(orgin !== 1 || lyMan, '请选择使用人')
  // This also confines simple accounts to origin 1, because for the others `lyMan` is empty and
  // cannot equal their name.
  insist(!user.isPublic || lyMan === user.name, '只能申请本人名下的物资')
  const scrapWarehouse = kind === 'scrap' ? main.number('ckId') : 0
  insist(kind === 'loss' || byId(scrapWarehouses(world), scrapWarehouse), '请选择报废仓库')
  // An unknown department is stored as 0, the same as none.
  return {
    mvdt, orgin, ckid, lyMan, scrapWarehouse, depid: treeNode(world, 'dep', main.number('departmentId'))?.id ?? 0,
    reason: main.text('reason'), note: main.text('note'), operateOrgin: main.text('operateOrgin'),
  }
}

/** Lines that were there keep their ids. */
function readLines(
  world: World, rows: Fields[], { orgin, lyMan }: Pick<WriteOff, 'orgin' | 'lyMan'>, former: WriteOffLine[] = [],
): WriteOffLine[] {
  insist(rows.length, '请选择货品')
  // Holdings are looked up only for origin 1, where each line must name one through `movedId`.
  const assets = orgin === 1 ? assetsOf(world) : []
  return rows.map((row) => {
    const [hpid, movedId, msl] = [Number(row.hpid), Number(row.movedId) || 0, exact(Number(row.msl))]
    const item = byId(world.goods, hpid)
    insist(item, '货品不存在')
    insist(msl > 0, `${item.hpmc}：请填写数量`)
    const asset = assets.find((other) => other.movedId === movedId)
    // The holding must be of the same item and belong to the person in the main fields; a matching
    // `movedId` alone is not enough.
    insist(orgin !== 1 || (asset?.hpid === hpid && asset.lyMan === lyMan), `${item.hpmc}不在${lyMan}名下`)
    // A line id is accepted only if this document had it before. Any other gets a new one, so the
    // id of a line in another document cannot slip in.
    return {
      id: byId(former, Number(row.id))?.id ?? world.nextId(), hpid, msl, dj: Number(row.dj) || 0, zj: Number(row.zj) || 0,
      note: String(row.note ?? ''), movedId,
    }
  })
}

/** The document stands in a form field beside the picture. */
function takePicture(kind: Kind): Handler {
  return (request) => {
    const { query, files, world } = request
    const owner = new Parameters(JSON.parse(query.text('json') || '{}') as Fields).number(`${kind}Id`)
    // Finding the document first ties the pictures to one that the user may see. An empty form
    // field gives the id 0, and the request normally ends here.
    const record = recordIn(request, kind, ({ id }) => id === owner)
    insist(files.length, '没有收到图片')
    // The owner's id goes into a field called `hpid`, though here it is that of a document; `type`
    // tells the two kinds apart.
    for (const file of files) storePicture(world, { type: pictureOwner[kind], hpid: record.id }, file)
    return { status: 1, msg: '上传成功' }
  }
}

/** Those of a warehouse may have left since somebody applied. No screen asks whether they shall go all the same. */
function take({ query, user, world }: ServiceRequest, record: WriteOff): void {
  const { orgin, ckid, lines: wanted } = record
  const leaving = wanted.map(({ hpid, msl }) => ({ hpid, msl, kwid: 0, batchcode: '' }))
  // Only goods from a warehouse are checked against stock. The request's `isconfirm` goes along as
  // the answer to whether they shall leave regardless.
  if (orgin === 2) insistOnStock(world, { ckid, lines: leaving }, query.flag('isconfirm'), '')
  takeGoods(world, user, record)
}

/** An approved loss is finished: its goods are gone. */
function audit(kind: Kind): Handler {
  return (request) => {
    const { query, user, world } = request
    insistOnRight(user, rights[kind].audit)
    const record = recordIn(request, kind, ({ id }) => id === query.number('mid'))
    // A refused document at 3 may be audited again, but one that has passed may not.
    insist(record.status < 4, `${record.orderIndex}不是待审核状态`)
    const hasPassed = query.flag('ischeck')
    // The goods go first: if the stock check refuses, neither the status nor the verdict has
    // changed. A scrap that passes only moves to 4 and keeps its goods until `executescrap`.
    if (hasPassed && kind === 'loss') take(request, record)
    record.status = hasPassed ? 4 : 3
    record.audit = { remark: query.text('checkmsg'), by: user.name, at: timestamp(world) }
    return ok(null, { msg: '审核成功' })
  }
}

/** Back to where it was before its audit, and so are its goods. */
function revoke(kind: Kind): Handler {
  return (request) => {
    const { query, user, world } = request
    insistOnRight(user, rights[kind].revoke)
    const revoked = query.ids('cancelIds').map((id) => recordIn(request, kind, (record) => record.id === id))
    // All documents are found and tested before the first is changed, so one that was not approved
    // stops the whole batch.
    for (const { status, orderIndex } of revoked) insist(status >= 4, `${orderIndex}未审核，不能撤销`)
    for (const record of revoked) {
      // `giveBack` gets the record while it still has its old status. That includes approved
      // scraps at 4, whose goods `take` has not touched yet.
      giveBack(world, record)
      Object.assign(record, { status: 1, audit: undefined })
    }
    return ok(null, { msg: '撤销成功' })
  }
}

function remove(kind: Kind): Handler {
  return (request) => {
    const { query, user, world } = request
    insistOnRight(user, rights[kind].remove)
    const unwanted = query.ids('delIds').map((id) => recordIn(request, kind, (record) => record.id === id))
    // Completed documents must be revoked first, which returns their goods. As the test runs over
    // all of them before anything is removed, one completed document keeps the whole batch.
    for (const record of unwanted) insist(!isDone(record), `${record.orderIndex}已完成，请先撤销`)
    const all = writeOffs(world)
    for (const record of unwanted) all.splice(all.indexOf(record), 1)
    return ok(null, { msg: '删除成功' })
  }
}
