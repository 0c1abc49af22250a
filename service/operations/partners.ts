/*
 * Keeps the directory of customers and suppliers, with their contacts and a log of visits. A form
 * passes through partnerIn or contactIn, which check it and return plain fields; the operations
 * then write these into the objects held by the world. Contacts live inside their partner, while
 * visits form a table of their own, linked by dwid. Orders and stock documents carry a copy of the
 * partner's name, which a rename has to update.
 */
import { byId, contains, insistOnRight, may, timestamp, treeNode } from '@/service/lookups'
import type { Parameters } from '@/service/parameters'
import { compare, insist, ok, page } from '@/service/reply'
import { type Contact, defineTable, type Partner, type User, type World } from '@/service/world'
import { defineOperations } from './define'

interface Visit {
  id: number
  dwid: number
  logTime: string
  addr: string
  oppMan: string
  tel: string
  content: string
  ourMan: string
  modify: string
}

/**
 * Starting visits for the first twelve partners. The place modulo 4 sets how many: place 0 has
 * none, place 3 has three, place 4 none again. The number of the visit gives the month, 10 to 12,
 * and place % 9 + 1 a day from 01 to 09.
 */
const visits = defineTable((world): Visit[] => world.partners.slice(0, 12).flatMap((partner, place) => {
  const said = ['介绍新品，留下样品两件', '确认下月订单，送货时间改为上午', '回访上批货的质量，客户满意']
  return said.slice(0, place % 4).map((content, number) => ({
    id: world.nextId(), dwid: partner.id, logTime: `2026-1${number}-0${place % 9 + 1}T09:30:00`, addr: partner.addr, oppMan: partner.lxr,
    tel: partner.tel, content, ourMan: partner.lxr, modify: number === 1 ? '' : partner.mylxr,
  }))
}))

/** A partner as lists, pickers and forms get it. */
function partnerRow(world: World, partner: Partner) {
  const type = treeNode(world, 'dwlx', partner.dwTypeId)
  return { ...partner, contacts: undefined, dwType: type?.name ?? '', dwTypeIndex: type?.index ?? '' }
}

const texts = [
  'dwCode', 'dwName', 'lxr', 'tel', 'addr', 'note', 'swdjh', 'yh', 'zh', 'email', 'www', 'fax', 'yb', 'mylxr', 'mylxrTel',
] as const

/** What a form has sent. Without a type, the partner has none. */
function partnerIn(query: Parameters, { world, stored }: { world: World, stored?: Partner }) {
  const entry = Object.fromEntries(texts.map((name) => [name, query.text(name)])) as Record<typeof texts[number], string>
  const dwHeadType = query.number('dwHeadType') as Partner['dwHeadType']
  insist([1, 2, 3].includes(dwHeadType), '请选择单位大类')
  insist(entry.dwName.trim(), '单位名称不能为空')
  // The partner being edited is left out by identity, or saving it under its own name would be
  // refused as a duplicate. When adding, stored is undefined and everybody is compared.
  insist(!world.partners.some((other) => other !== stored && other.dwName === entry.dwName), `单位【${entry.dwName}】已存在`)
  // A sent code wins, then the stored one, then a number built from the count: with 12 partners
  // the next gets DW0013.
  const dwCode = entry.dwCode || stored?.dwCode || `DW${String(world.partners.length + 1).padStart(4, '0')}`
  return { ...entry, dwCode, dwHeadType, dwTypeId: query.number('dwTypeId') }
}

/** Customers and suppliers have rights of their own; who is both, needs one of them. */
function insistOnOne(user: User, dwHeadType: number, [customers, suppliers]: [number, number]): void {
  // With [26, 21], kind 1 needs 26, kind 2 needs 21 and kind 3 either. The list is never empty,
  // since no kind equals both 1 and 2, so needed[0] exists.
  const needed = [...dwHeadType !== 2 ? [customers] : [], ...dwHeadType !== 1 ? [suppliers] : []]
  if (!needed.some((right) => may(user, right))) insistOnRight(user, needed[0]!)
}

const contactTexts = ['name', 'dep', 'duty', 'mobile', 'tel', 'email', 'officeaddress', 'bz'] as const

function contactIn(query: Parameters): Omit<Contact, 'id'> {
  const entry = Object.fromEntries(contactTexts.map((name) => [name, query.text(name)])) as Record<typeof contactTexts[number], string>
  insist(entry.name.trim(), '姓名不能为空')
  return { ...entry, sex: query.text('sex') === '1' ? '女' : '男' }
}

function partnerOf(world: World, id: number): Partner {
  const partner = byId(world.partners, id)
  insist(partner, '该单位已不存在')
  return partner
}

export const partnerOperations = defineOperations({
  getCompanyquery({ query, world }) {
    const kind = query.number('companyType')
    // Kind 0 lists everybody; 1 or 2 also brings in the partners of kind 3, who are both.
    const rows = world.partners
      .filter(({ dwHeadType }) => !kind || dwHeadType === kind || dwHeadType === 3)
      .filter(({ dwName, dwCode, lxr, tel }) => contains(query.text('companyComplex'), dwName, dwCode, lxr, tel))
      .map((partner) => partnerRow(world, partner))
    return page(rows, query)
  },

  companyeditinit: ({ query, world }) => ok({ data: partnerRow(world, partnerOf(world, query.number('id'))) }),

  companyadd({ query, user, world }) {
    insistOnOne(user, query.number('dwHeadType'), [26, 21])
    const id = world.nextId()
    world.partners.unshift({ id, contacts: [], ...partnerIn(query, { world }) })
    return ok({ id }, { msg: '新增单位成功' })
  },

  /** Documents know the partner by its name. */
  companyedit({ query, user, world }) {
    const stored = partnerOf(world, query.number('id'))
    insistOnOne(user, stored.dwHeadType, [27, 22])
    // The form is checked before the first write, so a refusal leaves documents and partner as
    // they were.
    const entry = partnerIn(query, { world, stored })
    for (const document of [...world.stockDocuments, ...world.orders]) {
      if (document.dwid === stored.id) document.dwName = entry.dwName
    }
    // Written into the stored object, whose id and contacts stay because entry has neither.
    Object.assign(stored, entry)
    return ok(null, { msg: '修改单位成功' })
  },

  companylxr: ({ query, world }) => page(byId(world.partners, query.number('id'))?.contacts ?? [], query),

  lxradd({ query, world }) {
    const id = world.nextId()
    partnerOf(world, query.number('dwid')).contacts.push({ id, ...contactIn(query) })
    return ok({ id }, { msg: '新增联系人成功' })
  },

  lxredit({ query, world }) {
    const contact = byId(partnerOf(world, query.number('dwid')).contacts, query.number('id'))
    insist(contact, '该联系人已不存在')
    Object.assign(contact, contactIn(query))
    return ok(null, { msg: '修改联系人成功' })
  },

  applxrdel({ query, world }) {
    const ids = query.ids('ids')
    // The request names contacts without their partner, so every partner's list is filtered; ids
    // that match nothing have no effect.
    for (const partner of world.partners) partner.contacts = partner.contacts.filter(({ id }) => !ids.includes(id))
    return ok(null, { msg: '删除成功' })
  },

  companycrm({ query, world }) {
    // The filter makes a new array, so sorting it does not reorder the table itself.
    const rows = visits(world).filter(({ dwid }) => dwid === query.number('id')).sort((a, b) => compare(b.logTime, a.logTime))
    return page(rows, query)
  },

  crmadd({ query, user, world }) {
    const partner = partnerOf(world, query.number('dwid'))
    insist(query.has('logTime') && query.has('content'), '请填写拜访时间和内容')
    // The form supplies only the day of the visit; the time of day is cut from the service's own
    // timestamp.
    visits(world).push({
      id: world.nextId(), dwid: partner.id, logTime: `${query.text('logTime').slice(0, 10)}T${timestamp(world).slice(11)}`,
      addr: query.text('addr'), oppMan: query.text('oppMan'), tel: query.text('tel'), content: query.text('content'),
      ourMan: query.text('ourMan'), modify: user.name,
    })
    return ok(null, { msg: '添加拜访记录成功' })
  },
})
