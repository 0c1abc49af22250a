/*
 * Turns fixed lists of names into the staff, partners and projects of a company. Ids come from the
 * caller's `nextId` and the varying details from its `random`, so the order of the calls decides
 * which values each record gets. Partners need a handler, so people have to be created before
 * them. Partners and projects also look up their types by name through `typeId`, which ties the
 * names used in the functions to the two type trees.
 */
import type { Contact, Partner, Person, Project } from '@/service/world'
import type { Random } from './random'

/** Departments below their parents. */
export const departments: Record<string, string[]> = {
  总经办: [],
  仓储部: ['收货组', '发货组', '盘点组'],
  采购部: ['国内采购', '进口采购'],
  销售部: ['华南区', '华东区'],
  财务部: [],
  行政部: ['后勤组'],
}

/**
 * `createPartners` repeats these lower names as literals, so a renamed type has to be changed
 * there too.
 */
export const partnerTypes: Record<string, string[]> = { 供应商: ['生产厂家', '代理商'], 客户: ['零售', '企业客户', '电商'] }

/**
 * `createProjects` refers to upper names as well as lower ones, for instance 内部项目 for a project
 * without a finer type.
 */
export const projectTypes: Record<string, string[]> = { 工程项目: ['装修', '安装'], 内部项目: ['研发'] }

/**
 * The position in this list decides sex, phone number and department. The first two names are
 * written out again in `createProjects` as contact and principal.
 */
const staff = '李伟 王芳 张敏 刘洋 陈静 杨帆 赵磊 黄丽 周强 吴霞 徐军 孙娜 马超 朱琳 胡斌 郭婷 何勇 高洁 林涛 欧阳晓明'.split(' ')
const duties = ['经理', '主管', '专员', '仓管员']

export function createPeople(nextId: () => number, random: Random): Person[] {
  // Each department comes directly before its groups, which gives 14 places. The 20 names are
  // dealt over them in turn, so index 14 starts again at 总经办.
  const places = Object.entries(departments).flatMap(([name, groups]) => [name, ...groups])
  return staff.map((name, index) => ({
    id: nextId(),
    name,
    sex: index % 2 ? '女' : '男',
    phone: `138${String(20000000 + index * 1357)}`,
    duty: random.pick(duties),
    dep: places[index % places.length]!,
    address: '',
  }))
}

/**
 * The number decides the choice of type: 1 draws a customer type, 2 and 3 draw a supplier type.
 * Entries are best added at the end, since the position gives the code (index 0 becomes DW0001)
 * and one inserted earlier shifts the codes and random values of those after it.
 */
const companies: [name: string, kind: Partner['dwHeadType']][] = [
  ['华南日用品有限公司', 2], ['东成五金制造厂', 2], ['得益办公用品有限公司', 2], ['启明电子科技有限公司', 2],
  ['江南纺织有限公司', 2], ['绿源食品有限公司', 2], ['长青粮油贸易有限公司', 2], ['安佳劳保用品有限公司', 2],
  ['宏达包装材料(东莞)有限公司', 2], ['海通进出口贸易有限公司', 3], ['联众供应链管理有限公司', 3],
  ['万家连锁超市', 1], ['好邻居便利店', 1], ['星河酒店管理有限公司', 1], ['锦程建筑工程有限公司', 1],
  ['明日教育培训中心', 1], ['蓝天物业服务有限公司', 1], ['A&B 商贸 100%', 1], ['和谐医院', 1],
  ['东方印刷有限公司', 1], ['新世纪装饰设计工程有限责任公司深圳市南山区科技园第二分公司', 1], ['小米粒餐饮店', 1],
  ['极速电商服务部', 1], ['永安机械设备有限公司', 1], ['晨光幼儿园', 1],
]
const cities = ['深圳市南山区科技路', '广州市天河区体育西路', '东莞市长安镇振安路', '杭州市滨江区江南大道', '上海市闵行区申虹路']
const surnames = ['王', '李', '张', '刘', '陈', '杨', '黄', '周']

export function createPartners(
  nextId: () => number, random: Random, typeId: (name: string) => number, handler: Person,
): Partner[] {
  return companies.map(([dwName, dwHeadType], index) => {
    const addr = `${random.pick(cities)}${random.whole(1, 300)}号`
    // At least one contact is made, because the first one also supplies the partner's own contact
    // name, phone and email below. Contacts take their ids before the partner takes its own.
    const contacts = Array.from({ length: random.whole(1, 3) }, (_, place): Contact => ({
      id: nextId(),
      name: `${random.pick(surnames)}${random.pick(['经理', '主任', '小姐', '先生'])}`,
      sex: random.chance(0.5) ? '男' : '女',
      dep: place ? '财务部' : '业务部',
      duty: place ? '会计' : '经理',
      mobile: `139${random.whole(10000000, 99999999)}`,
      tel: `0755-${random.whole(20000000, 89999999)}`,
      email: `contact${index}${place}@example.com`,
      officeaddress: addr,
      bz: '',
    }))
    return {
      id: nextId(),
      dwHeadType,
      dwCode: `DW${String(index + 1).padStart(4, '0')}`,
      dwName,
      dwTypeId: typeId(dwHeadType === 1 ? random.pick(['零售', '企业客户', '电商']) : random.pick(['生产厂家', '代理商'])),
      lxr: contacts[0]!.name,
      tel: contacts[0]!.mobile,
      addr,
      note: '',
      swdjh: `9144${random.whole(10000000000000, 99999999999999)}`,
      yh: '示例银行',
      zh: `6222${random.whole(100000000000, 999999999999)}`,
      email: contacts[0]!.email,
      www: '', fax: '', yb: '518000',
      mylxr: handler.name,
      mylxrTel: handler.phone,
      contacts,
    }
  })
}

export function createProjects(nextId: () => number, typeId: (name: string) => number, today: string): Project[] {
  const names: [name: string, code: string, type: string, isStart: boolean][] = [
    ['星河酒店客房改造', 'XM-001', '装修', true],
    ['科技园二期照明安装', 'XM-002', '安装', true],
    ['仓库扫码系统升级', 'XM-003', '研发', true],
    ['晨光幼儿园 A&B 栋翻新', 'XM-004', '装修', true],
    ['年度劳保发放', '', '内部项目', true],
    ['旧办公楼拆除', 'XM-000', '工程项目', false],
  ]
  return names.map(([name, code, type, isStart]) => ({
    id: nextId(), name, code, contact: '李伟', principal: '王芳', note: '', isStart,
    projectTypeId: typeId(type), modifyBy: '管理员', modifyTime: today,
  }))
}
