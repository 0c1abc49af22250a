/*
 * Turns goods, stock documents, orders and delivery notes into printable pages and answers with
 * their addresses. Both printing operations go the same way: findDocument brings any kind into the
 * common shape of a PrintedDocument, a drawing function makes pages of it, and publish stores
 * these among the world's pictures. They differ in how the type is chosen, by template or by a
 * short code, and in how a refusal reaches the client.
 */
import { randomUUID } from 'node:crypto'
import { byId, labelCode, mayUseWarehouse, warehouseName } from '@/service/lookups'
import { type PrintedDocument, drawDocument, drawLabel } from '@/service/printedPages'
import { bare, insist, ok, Refusal } from '@/service/reply'
import { shipments } from '@/service/shipments'
import { sees, viewRights } from '@/service/viewRights'
import { defineTable, type DocumentLine, type User, type World } from '@/service/world'
import { defineOperations, type ServiceRequest } from './define'

const GOODS = 14
const DELIVERY_NOTE = 13

/** What can be printed, by type of document. A template without a width fills whatever label lies in the printer. */
export const templates = defineTable((): { type: number, fileName: string, width: number | '' }[] => [
  { type: 1, fileName: '入库单', width: 76 },
  { type: 1, fileName: '入库单（窄）', width: 50 },
  { type: 1, fileName: '入库标签', width: '' },
  { type: 2, fileName: '出库单', width: 76 },
  { type: 8, fileName: '采购订单', width: 76 },
  { type: 10, fileName: '销售订单', width: 76 },
  { type: 12, fileName: '领用申请', width: 76 },
  { type: DELIVERY_NOTE, fileName: '发货单', width: 76 },
  { type: GOODS, fileName: '货品标签', width: 50 },
])

export const printingOperations = defineOperations({
  querytemplate: ({ query, world }) => ok({
    templates: templates(world)
      .filter(({ type }) => type === query.number('type'))
      .map(({ fileName, width }) => ({ fileName, width })),
  }),

  /** Answers with the addresses of the pages, and nothing around them. */
  appprintdatatoimage(request) {
    const { query, user, world } = request
    const type = query.number('type')
    const template = templates(world).find((entry) => entry.type === type && entry.fileName === query.text('fileName'))
    insist(template, '打印模板不存在')
    const document = findDocument(world, user, type, query.number('mid'))
    // An empty width becomes 0, which selects a single label 50 wide and 30 high. Goods get a
    // label too, at the width of their template; other types with a width, such as 76, are drawn
    // as documents.
    const width = Number(template.width)
    return bare(publish(request, type === GOODS || !width ? [drawLabel(document, width || 50, 30)] : drawDocument(document, width)))
  },

  /** The service of companies that do not print by templates: it puts everything on labels of one size. */
  '/api/Print/service'(request) {
    const { query, user, world } = request
    const [act, id] = [query.text('act'), query.number('mid')]
    // A code outside these four means an order, whose direction decides the type. If there is no
    // such order, direction 0 stands in and gives type 8, and findDocument then refuses the id.
    const type = { item: GOODS, rk: 1, ck: 2, fh: DELIVERY_NOTE }[act] ?? orderTypes[byId(world.orders, id)?.dirc ?? 0]
    try {
      const pages = publish(request, [drawLabel(findDocument(world, user, type, id), 60, 40)])
      return bare({ Status: '1', Message: '60*40', Data: JSON.stringify(pages) })
    } catch (error) {
      // This client reads refusals from Status and Message, so they are turned into an answer
      // here; other errors are passed on unchanged.
      if (error instanceof Refusal) return bare({ Status: '-1', Message: error.message })
      throw error
    }
  },
})

/**
 * From an order's dirc to its type of template: purchase orders, sales orders and requisitions.
 * findDocument also uses it to check that an order is of the requested type.
 */
const orderTypes = { 0: 8, 1: 10, 2: 12 } as const

function findDocument(world: World, user: User, type: number, id: number): PrintedDocument {
  if (type === GOODS) {
    const goods = byId(world.goods, id)
    insist(goods, '货品不存在')
    const { hpmc, hpbm, ggxh } = goods
    return { title: hpmc, number: hpbm, code: labelCode(goods), facts: [ggxh], lines: [] }
  }
  if (type === DELIVERY_NOTE) {
    const note = byId(shipments(world), id)
    insist(note, '发货单不存在')
    // The code on a delivery note is a small JSON text around its number, whereas stock documents
    // and orders use the bare number.
    return {
      title: '发货单', number: note.shipmentNo, code: JSON.stringify({ code: '01', doc: note.shipmentNo }),
      facts: [note.customerName, `${note.deliveryRecipient} ${note.deliveryRecipientPhone}`.trim(), note.deliveryAddress].filter(Boolean),
      lines: printedLines(world, note.lines),
    }
  }
  if (type <= 2) {
    const document = byId(world.stockDocuments, id)
    // Types 1 and 2 equal the directions of stock documents, so an outbound document requested as
    // type 1 is refused. A forbidden warehouse gets the same message as an unknown id.
    insist(document?.direction === type && mayUseWarehouse(user, document.ckid), '单据不存在')
    const { mvdh, mvdt, dwName, ckid, actType, lines } = document
    return {
      title: actType, number: mvdh, code: mvdh, facts: [mvdt, warehouseName(world, ckid), dwName].filter(Boolean),
      lines: printedLines(world, lines),
    }
  }
  const order = byId(world.orders, id)
  // The id alone is not enough: a sales order requested as type 8 is refused, and so is an order
  // that this user may not see.
  insist(order && orderTypes[order.dirc] === type && sees(world, user, viewRights.orders[order.dirc], order), '单据不存在')
  const { orderindex, sqdt, dwName, lxr, lines, dirc } = order
  // Order lines hold their quantity in sl, so it is renamed to the msl that printedLines reads.
  return {
    title: ['采购订单', '销售订单', '领用申请'][dirc]!, number: orderindex, code: orderindex, facts: [sqdt, dwName, lxr].filter(Boolean),
    lines: printedLines(world, lines.map(({ hpid, sl }) => ({ hpid, msl: sl }))),
  }
}

function printedLines(world: World, lines: Pick<DocumentLine, 'hpid' | 'msl'>[]): PrintedDocument['lines'] {
  return lines.map(({ hpid, msl }) => {
    // A line whose goods are gone is still printed, with its quantity but an empty name and unit.
    // Normally 3 of a unit 箱 reads "3 箱".
    const { hpmc = '', hpbm = '', ggxh = '', jldw = '' } = byId(world.goods, hpid) ?? {}
    return { name: hpmc, note: [hpbm, ggxh].filter(Boolean).join(' '), quantity: `${msl} ${jldw}` }
  })
}

/** Pictures are fetched without a session: nobody can guess where these lie. */
function publish({ world, cloud, origin }: ServiceRequest, pages: string[]): string[] {
  return pages.map((page) => {
    const path = `print/${randomUUID()}.svg`
    world.pictures.push({
      id: world.nextId(), type: 0, hpid: 0, fileName: path, path, mime: 'image/svg+xml', data: Buffer.from(page), ord: 0,
    })
    // A relative imageUrl is resolved against the origin of the request; an absolute one keeps its
    // own host.
    return new URL(cloud.settings.imageUrl + path, origin).href
  })
}
