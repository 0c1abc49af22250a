/*
 * Describes the functions a company can switch and ties each one to the data that holds its state.
 * A `Place` pairs reading with writing; small factories build places over rows of `world.settings`
 * or over `world.features`, and `withEffect` adds writes that have to follow. The list at the end
 * combines these places with texts, choices and nested settings. Places change the world directly
 * and do not ask `reasonToStay`, so whoever writes one has to ask first.
 */
import { setting } from './lookups'
import { settleShelves } from './looseStock'
import type { Features, Order, World } from './world'

/** Where a switch or one of its settings keeps its value. */
interface Place {
  /**
   * The type depends on the place: a boolean for switches, a string for texts and choices, an
   * object for the batch rule. `write` takes the same shape.
   */
  read: (world: World) => unknown
  write: (world: World, value: unknown) => void
}

interface Choice { name: string; value: string }

/** One function as a company can switch it, with its settings in lists of their own. */
export interface FunctionSwitch {
  /**
   * Unique among the top rows, but not among nested ones: `out` occurs under both `serialNumbers`
   * and `projects`, so a child has to be looked up within its parent.
   */
  key: string
  /**
   * Not usable as an identifier: the stock check and its child have the same one, as they share a
   * setting.
   */
  code: string
  /** Only switches that stand by themselves have a group. */
  groupName?: string
  /**
   * Empty for a row that only holds children and has no place of its own.
   */
  controlName: string
  description?: string
  place?: Place
  comBoxDatas?: Choice[]
  childs?: FunctionSwitch[][]
  /** Why it cannot be switched off now; empty when it can. */
  reasonToStay?: (world: World) => string
}

/**
 * A setting is identified by group and item together. One that has no row yet gets a new one, so
 * callers need not check whether it exists.
 */
export function changeSetting(world: World, gid: string, itemID: string, itemV: string): void {
  const row = world.settings.find((candidate) => candidate.gid === gid && candidate.itemID === itemID)
  if (row) row.itemV = itemV
  else world.settings.push({ gid, itemID, itemV, ord: 0 })
}

/**
 * A missing or empty setting counts as off, and so does any value other than `on`. The two values
 * can be swapped for settings that say the opposite: with `on` as '0' and `off` as '1', a stored
 * '1' reads as false.
 */
function onOff(gid: string, itemID: string, { on = '1', off = '0' } = {}): Place {
  return {
    read: (world) => (setting(world, gid, itemID) || off) === on,
    write: (world, value) => changeSetting(world, gid, itemID, value ? on : off),
  }
}

/**
 * An empty value reads as `missing` too, so clearing a text that has a default brings the default
 * back. Null and undefined are written as an empty string.
 */
function text(gid: string, itemID: string, missing = ''): Place {
  return {
    read: (world) => setting(world, gid, itemID) || missing,
    write: (world, value) => changeSetting(world, gid, itemID, String(value ?? '')),
  }
}

/** Reaches the client with the profile, at the next sign-in. */
function feature(name: keyof Features): Place {
  return {
    read: (world) => world.features[name],
    write: (world, value) => { world.features[name] = Boolean(value) },
  }
}

/** Writes further settings after its own. */
function withEffect(place: Place, effect: (world: World, value: boolean) => void): Place {
  return {
    ...place,
    write(world, value) {
      // The place's own value is written first, so the effect already finds the world in its new
      // state.
      place.write(world, value)
      effect(world, Boolean(value))
    },
  }
}

/**
 * Reading looks at 单据审核 alone; the settings for stock-in and stock-out follow it in both
 * directions.
 */
const documentAudit = withEffect(onOff('全局参数', '单据审核'), (world, isOn) => {
  for (const itemID of ['入库单据审核', '出库单据审核']) changeSetting(world, '全局参数', itemID, isOn ? '1' : '0')
})

/** Prices with tax need more places than others. */
const tax = withEffect(onOff('全局设置', '税率'), (world, isOn) => {
  // Switching tax off leaves the numbers of decimal places as they are; switching it on overwrites
  // whatever was set.
  if (!isOn) return
  changeSetting(world, '财务信息', '单价小数位数', '8')
  changeSetting(world, '财务信息', '小数位数', '2')
})

/** The group has one row: its name says whether serial numbers are in use, `ord` where (1 stock-in, 2 stock-out). */
const serialNumberRow = (world: World) => world.settings.find(({ gid }) => gid === '是否启用序列号')

/**
 * `ord` is a set of two bits, so each direction changes without touching the other: from 3 (both),
 * switching stock-out off gives 3 & ~2 = 1, and switching it on again gives 1 | 2 = 3. Without the
 * row both read as off and writing does nothing.
 */
function serialNumbersAt(direction: 1 | 2): Place {
  return {
    read: (world) => Boolean((serialNumberRow(world)?.ord ?? 0) & direction),
    write(world, value) {
      const row = serialNumberRow(world)
      if (row) row.ord = value ? row.ord | direction : row.ord & ~direction
    },
  }
}

/**
 * The state is the row's `itemID`, so `changeSetting`, which searches by `itemID`, cannot be used
 * here. `ord` is left alone, so the directions survive switching off and on.
 */
const serialNumbers: Place = {
  read: (world) => serialNumberRow(world)?.itemID === '1',
  write(world, value) {
    const row = serialNumberRow(world)
    if (row) row.itemID = value ? '1' : '0'
  },
}

/**
 * The same state is kept twice, as a feature and as a setting. Reading uses the feature, so both
 * have to be written together.
 */
const projects = withEffect(feature('isprojectmanagement'), (world, isOn) =>
  changeSetting(world, '全局设置', '项目管理', isOn ? '1' : '0'))

/**
 * While locations are off, goods go out without naming one. Switching on therefore has to settle
 * those quantities with the shelves: 8 on a shelf and -4 on none become 4 and 0. Switching off
 * moves nothing.
 */
const locations = withEffect(feature('isstratkw'), (world, isOn) => { if (isOn) settleShelves(world) })

/**
 * One value made of three settings, each with its own default: 1, 8 and 000.
 */
const batchRule: Place = {
  read: (world) => ({
    timeStartIndex: setting(world, '批次号规则', '日期开始') || '1',
    timeEndIndex: setting(world, '批次号规则', '日期截止') || '8',
    serialNumberFormat: setting(world, '批次号规则', '序号') || '000',
  }),
  write(world, value) {
    // All three parts have to be present, since each is written whether it has changed or not.
    const { timeStartIndex, timeEndIndex, serialNumberFormat } = value as Record<string, string>
    changeSetting(world, '批次号规则', '日期开始', timeStartIndex)
    changeSetting(world, '批次号规则', '日期截止', timeEndIndex)
    changeSetting(world, '批次号规则', '序号', serialNumberFormat)
  },
}

/** What the check does where stock is missing. Without the check the same setting says so. */
const whenShort: Place = {
  // The setting has three states: '0' asks, '1' forbids, '2' means no check. The last reads as '0'
  // here, so the choice always shows one of its two options.
  read: (world) => setting(world, '全局设置', '禁止负库存') === '1' ? '1' : '0',
  // Writing either choice replaces a '2' and so turns the check on again; it must not follow
  // switching the check off.
  write: (world, value) => changeSetting(world, '全局设置', '禁止负库存', String(value)),
}

/**
 * The values are what the settings store: '0' lets the user go on after a warning, '1' does not.
 */
const askOrForbid: Choice[] = [{ name: '提示后可继续', value: '0' }, { name: '不允许', value: '1' }]

/**
 * Builds the row for one kind of order. The main setting is named after being off (关), hence the
 * swapped values: '0' means the orders are in use, and a missing setting means they are not.
 */
function orders(dirc: Order['dirc'], name: string, limits: FunctionSwitch[]): FunctionSwitch {
  // Each kind has a settings group of its own, such as 采购订单设置, so equal child keys do not collide
  // in storage.
  const gid = `${name}设置`
  return {
    key: `order${dirc}`, code: `全局设置_${name}关`, groupName: '订单管理', controlName: name,
    place: onOff('全局设置', `${name}关`, { on: '0', off: '1' }),
    childs: [
      [
        { key: 'exceed', code: `${gid}_超额执行`, controlName: '超过订单数量执行', place: onOff(gid, '超额执行') },
        { key: 'edit', code: `${gid}_审核后修改`, controlName: '审核后修改订单', place: onOff(gid, '审核后修改') },
      ],
      [{ key: 'limit', code: `${gid}_下单限制`, controlName: '下单限制', place: onOff(gid, '下单限制') }, ...limits],
    ],
    reasonToStay(world) {
      // An order holds the switch only if it is of this kind, not closed and in one of these four
      // statuses. One that is fully executed, with status 5, no longer counts.
      const open = world.orders.filter((order) => order.dirc === dirc && !order.isclose && [0, 2, 3, 8].includes(order.status))
      return open.length ? `还有${open.length}张${name}未完成，请处理后再关闭` : ''
    },
  }
}

/** Everything that a company can switch, in the order of the screen. */
export const functionSwitches: FunctionSwitch[] = [
  {
    key: 'documentAudit', code: '全局参数_单据审核', groupName: '审核相关', controlName: '出入库单审核',
    description: '开启后，出入库单审核通过才改变库存', place: documentAudit,
    reasonToStay(world) {
      // A single document with status 0 is enough for a reason; the text gives their number.
      const waiting = world.stockDocuments.filter(({ status }) => status === 0).length
      return waiting ? `还有${waiting}张出入库单待审核，请处理后再关闭` : ''
    },
  },
  {
    key: 'transferAudit', code: '全局参数_调拨单审核', groupName: '审核相关', controlName: '调拨单审核',
    description: '开启后，调拨单审核通过才能调出', place: onOff('全局参数', '调拨单审核'),
  },
  orders(0, '采购订单', []),
  orders(1, '销售订单', [{
    key: 'shortage', code: '销售订单设置_可用库存不足', controlName: '可用库存不足时',
    place: text('销售订单设置', '可用库存不足', '0'), comBoxDatas: askOrForbid,
  }]),
  orders(2, '领用订单', [{
    key: 'shortage', code: '领用订单设置_可用库存不足', controlName: '可用库存不足时',
    place: text('领用订单设置', '可用库存不足', '0'), comBoxDatas: askOrForbid,
  }]),
  {
    key: 'demands', code: '全局设置_采购需求', groupName: '订单管理', controlName: '采购需求', place: feature('isStartPurRequrie'),
    childs: [[
      { key: 'typedGoods', code: '全局设置_采购需求允许手动录入新货品', controlName: '是否允许添加需求时手动录入新货品', place: onOff('全局设置', '采购需求允许手动录入新货品') },
      { key: 'amounts', code: '全局设置_采购需求允许填写金额', controlName: '是否允许填写金额', place: onOff('全局设置', '采购需求允许填写金额') },
    ]],
  },
  {
    key: 'shortages', code: '全局设置_缺货分析', groupName: '订单管理', controlName: '缺货分析', place: onOff('全局设置', '缺货分析'),
  },
  {
    key: 'stockCheck', code: '全局设置_禁止负库存', groupName: '出入库管理', controlName: '出库时检查库存',
    place: {
      // Only '2' means off, so a company without this setting has the check on.
      read: (world) => setting(world, '全局设置', '禁止负库存') !== '2',
      // Switching on writes '0' and thereby also replaces an earlier '1', so a choice to forbid
      // has to be written after this.
      write: (world, value) => changeSetting(world, '全局设置', '禁止负库存', value ? '0' : '2'),
    },
    childs: [[{
      key: 'negative', code: '全局设置_禁止负库存', controlName: '库存不足时',
      place: whenShort, comBoxDatas: askOrForbid,
    }]],
  },
  {
    key: 'available', code: '参数设置_启用可用库存', groupName: '出入库管理', controlName: '可用库存',
    place: onOff('参数设置', '启用可用库存'),
  },
  {
    key: 'shipping', code: '全局设置_收发货功能', groupName: '出入库管理', controlName: '收发货',
    place: onOff('全局设置', '收发货功能'),
  },
  {
    key: 'serialNumbers', code: '0002', groupName: '高级功能', controlName: '序列号', place: serialNumbers,
    childs: [[
      { key: 'in', code: '0002_1', controlName: '入库时填写序列号', place: serialNumbersAt(1) },
      { key: 'out', code: '0002_2', controlName: '出库时填写序列号', place: serialNumbersAt(2) },
    ]],
  },
  {
    key: 'locations', code: '0005', groupName: '高级功能', controlName: '库位管理', place: locations,
    childs: [[{
      key: 'repeat', code: '0005_1', controlName: '同一货品分多行填写', place: onOff('全局设置', '禁止明细货品重复'),
    }]],
  },
  {
    key: 'projects', code: '0007', groupName: '高级功能', controlName: '项目管理', place: projects,
    childs: [[{ key: 'out', code: '0007_1', controlName: '出库时关联项目', place: onOff('全局设置', '出库关联项目') }]],
  },
  {
    key: 'batches', code: '0011', groupName: '高级功能', controlName: '批次管理', place: onOff('全局设置', '批次'),
    childs: [
      [
        { key: 'rule', code: '0011_1', controlName: '批次号规则', place: batchRule },
        {
          key: 'date', code: '0011_2', controlName: '日期组成规则', place: text('批次号规则', '日期组成'),
          comBoxDatas: ['yyyyMMdd', 'yyMMdd', 'yyyyMM'].map((value) => ({ name: value, value })),
        },
      ],
      [{ key: 'warning', code: '0011_3', controlName: '批次有效期预警', place: text('批次号规则', '有效期预警') }],
    ],
  },
  {
    key: 'more', code: '', groupName: '高级功能', controlName: '',
    childs: [[
      { key: 'tax', code: '0001', controlName: '税率', description: '出入库单和订单显示含税单价与金额', place: tax },
      { key: 'scrapping', code: '0003', controlName: '报废管理', place: onOff('全局设置', '报废管理') },
      { key: 'loss', code: '0004', controlName: '报损管理', place: onOff('全局设置', '报损管理') },
      { key: 'assets', code: '0006', controlName: '固定资产', place: feature('isLchgl') },
      { key: 'reminders', code: '0008', controlName: '事务提醒', place: feature('isStartTranstion') },
    ]],
  },
]
