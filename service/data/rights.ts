/** Every position of the rights text that a screen or an operation asks for. */
export const rights: readonly { index: number; group: string; name: string }[] = [
  { index: 0, group: '系统管理', name: '用户管理' },
  { index: 1, group: '系统管理', name: '参数设置' },
  { index: 9, group: '货品', name: '查看库存' },
  { index: 10, group: '货品', name: '添加货品' },
  { index: 15, group: '货品', name: '停用货品' },
  { index: 16, group: '货品', name: '修改货品与库存上下限' },
  { index: 20, group: '客户与供应商', name: '查看供应商' },
  { index: 21, group: '客户与供应商', name: '添加供应商' },
  { index: 22, group: '客户与供应商', name: '修改供应商' },
  { index: 25, group: '客户与供应商', name: '查看客户' },
  { index: 26, group: '客户与供应商', name: '添加客户' },
  { index: 27, group: '客户与供应商', name: '修改客户' },
  { index: 30, group: '入库', name: '查看入库单' },
  { index: 31, group: '入库', name: '添加入库单' },
  { index: 32, group: '入库', name: '修改入库单' },
  { index: 33, group: '入库', name: '删除入库单' },
  { index: 34, group: '入库', name: '审核入库单' },
  { index: 36, group: '入库', name: '查看本人入库单' },
  { index: 40, group: '出库', name: '查看出库单' },
  { index: 41, group: '出库', name: '添加出库单' },
  { index: 42, group: '出库', name: '修改出库单' },
  { index: 43, group: '出库', name: '删除出库单' },
  { index: 44, group: '出库', name: '审核出库单' },
  { index: 46, group: '出库', name: '查看本人出库单' },
  { index: 50, group: '盘点', name: '查看盘点单' },
  { index: 51, group: '盘点', name: '添加盘点单' },
  { index: 53, group: '盘点', name: '删除盘点单' },
  { index: 60, group: '调拨', name: '查看调拨单' },
  { index: 61, group: '调拨', name: '添加调拨单' },
  { index: 63, group: '调拨', name: '删除调拨单' },
  { index: 64, group: '调拨', name: '审核调拨单' },
  { index: 69, group: '调拨', name: '确认调出' },
  { index: 70, group: '采购订单', name: '添加采购订单' },
  { index: 71, group: '采购订单', name: '查看本人采购订单' },
  { index: 72, group: '采购订单', name: '查看采购订单' },
  { index: 75, group: '采购订单', name: '审核采购订单' },
  { index: 77, group: '采购订单', name: '删除采购订单' },
  { index: 78, group: '采购订单', name: '执行采购订单' },
  { index: 80, group: '销售订单', name: '添加销售订单' },
  { index: 81, group: '销售订单', name: '查看本人销售订单' },
  { index: 82, group: '销售订单', name: '查看销售订单' },
  { index: 85, group: '销售订单', name: '审核销售订单' },
  { index: 87, group: '销售订单', name: '删除销售订单' },
  { index: 88, group: '销售订单', name: '执行销售订单' },
  { index: 90, group: '领用申请', name: '添加领用申请' },
  { index: 91, group: '领用申请', name: '查看本人领用申请' },
  { index: 92, group: '领用申请', name: '查看领用申请' },
  { index: 95, group: '领用申请', name: '审核领用申请' },
  { index: 97, group: '领用申请', name: '执行与删除领用申请' },
  { index: 110, group: '统计', name: '统计分析' },
  { index: 120, group: '财务相关', name: '查看库存金额' },
  { index: 121, group: '财务相关', name: '录入入库参考价' },
  { index: 122, group: '财务相关', name: '查看入库金额' },
  { index: 124, group: '财务相关', name: '查看出库金额' },
  { index: 157, group: '财务相关', name: '录入出库参考价' },
  { index: 158, group: '财务相关', name: '查看入库参考价' },
  { index: 159, group: '财务相关', name: '查看出库参考价' },
  { index: 160, group: '财务相关', name: '查看采购金额' },
  { index: 161, group: '财务相关', name: '录入采购付款' },
  { index: 162, group: '财务相关', name: '查看销售金额' },
  { index: 163, group: '财务相关', name: '录入销售收款' },
  { index: 165, group: '固定资产', name: '查看所有固定资产' },
  { index: 166, group: '采购订单', name: '撤销采购订单' },
  { index: 167, group: '销售订单', name: '撤销销售订单' },
  { index: 168, group: '领用申请', name: '撤销领用申请' },
  { index: 169, group: '调拨', name: '确认调入' },
  { index: 170, group: '统计', name: '统计明细' },
  { index: 171, group: '统计', name: '统计金额' },
  { index: 187, group: '采购需求', name: '添加采购需求' },
  { index: 188, group: '采购需求', name: '修改采购需求' },
  { index: 189, group: '采购需求', name: '删除采购需求' },
  { index: 190, group: '采购需求', name: '审核采购需求' },
  { index: 191, group: '采购需求', name: '查看采购需求' },
  { index: 198, group: '货品', name: '简易账号查看库存' },
  { index: 211, group: '报废与报损', name: '添加报废单' },
  { index: 213, group: '报废与报损', name: '审核报废单' },
  { index: 214, group: '报废与报损', name: '执行报废单' },
  { index: 215, group: '报废与报损', name: '添加报损单' },
  { index: 217, group: '报废与报损', name: '审核报损单' },
  { index: 225, group: '报废与报损', name: '修改报废单' },
  { index: 226, group: '报废与报损', name: '删除报废单' },
  { index: 227, group: '报废与报损', name: '撤销报废单' },
  { index: 228, group: '报废与报损', name: '修改报损单' },
  { index: 229, group: '报废与报损', name: '删除报损单' },
  { index: 230, group: '报废与报损', name: '撤销报损单' },
]

/**
 * The number of positions in a rights text, counted from 0, so the last one is 239. It has to stay
 * above the highest index in `rights`, which is 230, because `rightsText` drops anything beyond
 * it. It must also stay above the constants below: they are computed while the module loads and
 * read it at that moment.
 */
const length = 240

/**
 * This also sets the positions that `rights` does not list, such as 2 to 8. A right added to the
 * list later is therefore already granted here, while texts made by `rightsText` need its number
 * added.
 */
export const allRights = '1'.repeat(length)
/**
 * Equal to `rightsText()` without arguments. It has the full length, so reading any position gives
 * '0' and not undefined.
 */
export const noRights = '0'.repeat(length)

/**
 * Turns position numbers into the text form, with '1' at each granted position and '0' elsewhere.
 * `rightsText(9, 30)` has a '1' as its tenth and its thirty-first character. `operatorRights`
 * below names 11 positions, so its text holds 11 ones and 229 zeros. `simpleAccountRights` stays a
 * list of numbers, so it has to be spread into this function before it can be compared with such a
 * text.
 */
export function rightsText(...granted: number[]): string {
  // Walks over the positions and not over the arguments, so the order of the numbers does not
  // matter and a duplicate changes nothing. A number outside 0 to 239 matches no position and is
  // dropped without an error: `rightsText(240)` grants nothing. A mistyped index therefore shows
  // up as a missing right, not as a failure here.
  return Array.from({ length }, (_, index) => (granted.includes(index) ? '1' : '0')).join('')
}

/** Stock work, without prices. */
export const keeperRights = rightsText(
  9, 10, 16, 25, 30, 31, 32, 40, 41, 42, 50, 51, 60, 61, 69, 71, 90, 92, 95, 97, 110, 169,
)

/** All that simple accounts can be given. */
export const simpleAccountRights = [90, 91, 165, 187, 198, 211, 215]

/** Ordinary work with stock: look, take in, hand out, count, move. */
export const operatorRights = rightsText(9, 30, 31, 40, 41, 50, 51, 60, 61, 69, 169)
