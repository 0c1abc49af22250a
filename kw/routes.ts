/*
 * Builds the table that leads from an address to a screen, and derives from it the type of all
 * paths. `screen`, `tab` and `entry` each make one route, while `forAll` and `shared` take a
 * finished route and add a mark to it. The remaining helpers wrap a loader instead, so that one
 * component can serve several addresses with different properties, or get the environment it runs
 * in. Apart from the two entry components, screens are imported only inside functions. Rights and
 * marks are merely recorded here as data; `mayBeLinked` in `./access` judges links by them.
 */
import type { Component } from 'vue'
import type { Route } from '@/platform/navigation'
import { withProperties } from '@/platform/navigation/withProperties'
import { withEnvironment } from '@/warehouse/withEnvironment'
import { type Asks, who } from './access'
import EntryScreen from './sign-in/EntryScreen.vue'
import SignIn from './sign-in/SignIn.vue'
import { inFullClient } from './statistics/inFullClient'

/**
 * The shape of `() => import('./X.vue')`: a call promises a module whose `default` is the
 * component. As a function it can stand in the table without fetching anything. The helpers below
 * take such a loader and give one back, so they can be nested and their result goes wherever a
 * plain import would. The path has to stay a literal inside `import()`, because a bundler splits
 * off only what it can read there; a helper that took the path as a string would lose that.
 */
type Load = () => Promise<{ default: Component }>

/**
 * Fixes some properties of a component for one address. `withProperties` expects an async function
 * that yields a function giving the properties, hence the two arrows. `props` is made once, while
 * the table is built, and the same object is given out each time, so nothing that depends on the
 * session or the query belongs in it. For example, `GoodsList.vue` is a tab without any, and with
 * `{ isRequisitioner: true }` it is the screen at `/pageA/publicGoods/publicGoods`.
 */
const withProps = (load: Load, props: Record<string, unknown>): Load => withProperties(load, async () => () => props)

/**
 * One component does the work of three addresses, and `name` tells it which: `ground` passes
 * `putAway`, `undercarriage` passes `takeDown` and `shiftPark` passes `move`. The union lets the
 * compiler refuse any other name. The title is not derived from the name but stands in the route,
 * so whoever changes one of them has to look at the other as well.
 */
const shelfWork = (name: 'putAway' | 'takeDown' | 'move'): Load =>
  withProps(() => import('./shelves/ShelfWorkScreen.vue'), { name })

/**
 * The location screens lie in `@/warehouse` and are given their surroundings from here. The
 * environment is imported inside the function, too: a static import of `./shelves` at the top
 * would load it together with the table, even for somebody who never opens a location. Three
 * routes use this, the overview, the detail and the management of locations, and a further
 * location screen from that folder has to be wrapped likewise.
 */
const locations = (load: Load): Load => withEnvironment(load, async () => (await import('./shelves')).locationEnvironment)

/**
 * The same arrangement as for locations, but with its own environment and as a finished loader
 * rather than a helper, because a single route uses it. Both imports sit inside functions, so
 * neither the screen nor its environment becomes a static dependency of the table.
 */
const inventoryQuery = withEnvironment(
  () => import('@/warehouse/inventory/InventoryQuery.vue'),
  async () => (await import('./goods/queries/inventory')).inventoryEnvironment,
)

/**
 * Form and list of orders are one component each, used for three kinds: the purchase addresses
 * pass `cg`, the sale addresses `xs` and the claim addresses `ly`, which makes six routes. Each of
 * these routes names its kind a second time in what it asks for, as in `orderScreen('cg', …)`
 * beside `who.adds('cg')`. The compiler does not compare the two, so they have to be changed
 * together; otherwise the right for one kind would open the screen of another.
 */
const orderScreen = (kind: 'cg' | 'xs' | 'ly', load: Load): Load => withProps(load, { kind })

/**
 * `P` keeps the path as a literal type instead of widening it to `string`, and the list of paths
 * at the end of the file depends on that. Without a fourth argument `asks` is an empty object, so
 * the route names no right. That alone does not open it to those who may only ask for things: they
 * need the mark of `forAll` as well. A title may be empty, as it is for the goods form.
 */
function screen<P extends string>(path: P, title: string, load: Load, asks: Asks = {}): Route & { path: P, asks: Asks } {
  return { path, title, screen: load, asks }
}

/**
 * A tab takes no rights, and its route has no `asks` at all, not even an empty one, so whoever
 * reads the table has to allow for its absence. The test shows what follows for links: the goods
 * tab is open to a user without any right, yet closed to one who may only ask for things, because
 * it does not carry the mark of `forAll`.
 */
function tab<P extends string>(path: P, title: string, load: Load): Route & { path: P } {
  return { path, title, screen: load, isTab: true }
}

/** Also for who may only ask for things. From these screens he gets to all others that he needs. */
function forAll<R extends Route>(route: R): R & { isForAll: true } {
  // Makes a copy and leaves the route it was given as it is. The intersection with `R` keeps the
  // literal path and whatever the route asks for, so the mark adds to the rights and does not
  // replace them. The scrap list is an example: it is marked, but also asks for `who.seesScraps`,
  // and the test expects `scrapList?pageSource=2` to stay closed to somebody who may only ask for
  // things and has just the rights 90 and 187.
  return { ...route, isForAll: true }
}

/** A document that links may share with people outside the company: it needs no account, and shows none of its reader. */
function shared<R extends Route>(route: R): R & { isShared: true } {
  // Like `forAll` it only adds a mark to a copy, so the two can be nested in either order with the
  // same result. What the route asks for stays in place for ordinary visits. The test shows the
  // difference the mark makes: `DBDetail?token=a` is open to a user without any right, although
  // the route asks for `who.seesDocuments`, whereas `goods?token=a` remains closed to somebody who
  // may only ask for things, since the goods tab is not shared.
  return { ...route, isShared: true }
}

/**
 * Takes the component itself and not a loader. Both entries, `EntryScreen` and `SignIn`, are
 * imported at the top of the file and therefore arrive together with the table, without a further
 * request when they are opened. Anything those two import statically comes along as well, so they
 * should stay small. Like a tab, an entry has no `asks`; both are wrapped in `forAll`, so that
 * every kind of account can reach them.
 */
function entry<P extends string>(path: P, title: string, screen: Component): Route & { path: P } {
  // Routes hold loaders, so the component is dressed up as a module that has already been loaded:
  // the promise resolves to an object with the component as `default`, just as `import()` of a
  // `.vue` file would.
  return { path, title, screen: async () => ({ default: screen }), isEntry: true }
}

/** Every screen of the client: the route that others name, its title, and where its code lies. */
export const routes = [
  forAll(entry('/pages/empty/empty', 'Quillstock', EntryScreen)),
  tab('/pages/index/index', '', () => import('./home/HomeScreen.vue')),
  tab('/pages/goods/goods', '货品', () => import('./goods/GoodsList.vue')),
  tab('/pages/Statistics/Statistics', '', () => import('./home/StatisticsTab.vue')),
  tab('/pages/Setting/Setting', '', () => import('./home/MineTab.vue')),

  screen('/pageA/fieldDisplay/fieldDisplay', '定制显示', () => import('./parameters/fields/FieldDisplay.vue'), who.changesSettings),
  screen('/pageA/orderField/orderField', '单据模板', () => import('./parameters/fields/DocumentForms.vue'), who.changesSettings),
  screen('/pageA/VideoCourse/VideoCourse', '帮助中心', () => import('./help/HelpCentre.vue')),
  forAll(screen('/pageA/public/public', '首页', () => import('./requisitions/RequisitionHome.vue'))),
  screen('/pageA/userManage/userManage', '用户管理', () => import('./users/UserManagement.vue'), who.managesUsers),
  screen('/pageA/userManage/addUsergroup/addUsergroup', '用户组管理', () => import('./users/UserGroupScreen.vue'), who.managesUsers),
  screen('/pageA/userManage/addUser/addUser', '添加用户', () => import('./users/UserForm.vue'), who.managesUsers),
  screen('/pageA/KWBrowse/KWBrowse', '库位一览', locations(() => import('@/warehouse/locations/LocationOverview.vue'))),
  screen('/pageA/KWBrowse/KWDetail/KWDetail', '库位详情', locations(() => import('@/warehouse/locations/LocationDetail.vue'))),
  forAll(screen('/pageA/material/material', '固定资产', () => import('./assets/FixedAssets.vue'), who.seesAssets)),
  forAll(screen('/pageA/order/claim/claim', '新增领用单', orderScreen('ly', () => import('./orders/form/OrderForm.vue')), who.adds('ly'))),
  forAll(screen('/pageA/order/claimList/claimList', '领用单列表', orderScreen('ly', () => import('./orders/list/OrderList.vue')), who.seesOrders('ly'))),
  screen('/pageA/order/purchase/purchase', '新增采购单', orderScreen('cg', () => import('./orders/form/OrderForm.vue')), who.adds('cg')),
  screen('/pageA/order/purchaseList/purchaseList', '采购单列表', orderScreen('cg', () => import('./orders/list/OrderList.vue')), who.seesOrders('cg')),
  screen('/pageA/order/sale/sale', '新增销售单', orderScreen('xs', () => import('./orders/form/OrderForm.vue')), who.adds('xs')),
  screen('/pageA/order/saleList/saleList', '销售单列表', orderScreen('xs', () => import('./orders/list/OrderList.vue')), who.seesOrders('xs')),
  screen('/pageA/order/execute/execute', '执行订单', () => import('./orders/execution/ExecutionForm.vue'), who.executesOrders),
  screen('/pageA/order/executeGoods/executeGoods', '选择货品', () => import('./orders/execution/ExecutionGoods.vue'), who.executesOrders),
  screen('/pageA/ground/ground', '上架', shelfWork('putAway')),
  screen('/pageA/undercarriage/undercarriage', '下架', shelfWork('takeDown')),
  screen('/pageA/shiftPark/shiftPark', '移库', shelfWork('move')),
  screen('/pageA/crkOrderInfo/crkOrderInfo', '出入库单据明细', inFullClient(() => import('./statistics/lines/LineReport.vue')), who.seesAnalyses),
  screen('/pageA/crkOrderInfo/crkOrderInfoSearch/crkOrderInfoSearch', '筛选条件', () => import('./statistics/lines/LineFilterScreen.vue'), who.seesAnalyses),
  shared(screen('/pageA/contactOrder/contactOrder', '', () => import('./stock-documents/StockDocumentDetail.vue'), who.seesDocuments)),
  shared(forAll(screen('/pageA/orderDetails/orderDetails', '订单详情', () => import('./orders/detail/OrderDetail.vue')))),
  forAll(screen('/pageA/publicGoods/publicGoods', '', withProps(() => import('./goods/GoodsList.vue'), { isRequisitioner: true }))),
  forAll(screen('/pageA/order/procurementDemand/procurementDemand', '采购需求', () => import('./demands/form/DemandForm.vue'), who.adds('cgxq'))),
  forAll(screen('/pageA/order/procurementDemandList/procurementDemandList', '采购需求列表', () => import('./demands/list/DemandList.vue'), who.seesDemands)),
  screen('/pageA/order/procurementDemand/PurchaseNeedSelectGoods/PurchaseNeedSelectGoods', '采购需求选择货品', () => import('./goods-lines/selection/GoodsSelection.vue')),
  screen('/pageA/order/procurementDemand/purchaseNeedSelectedItem/purchaseNeedSelectedItem', '采购需求已选货品', () => import('./goods-lines/cart/GoodsCart.vue')),
  shared(forAll(screen(
    '/pageA/order/procurementDemandList/procurementDemandDetail/procurementDemandDetail', '采购需求详情',
    () => import('./demands/detail/DemandDetail.vue'), who.seesDemands,
  ))),
  screen('/pageA/guid/guid', '欢迎使用Quillstock', () => import('./sign-in/FirstRunGuide.vue'), who.managesUsers),
  screen('/pageA/order/modifiedDemandOrder/modifiedDemandOrder', '修改需求定单', () => import('./demands/form/DemandChange.vue'), who.changesDemands),
  screen('/pageA/inviteNormal/inviteNormal', '邀请', () => import('./invitations/InviteColleague.vue'), who.managesUsers),
  screen('/pageA/inviteSimple/inviteSimple', '邀请', () => import('./invitations/InviteSimpleAccount.vue'), who.managesUsers),
  screen('/pageA/inviteRecord/inviteRecord', '邀请同事一起使用', () => import('./invitations/InvitationRecords.vue'), who.managesUsers),
  screen('/pageA/inviteNormalScan/inviteNormalScan', '邀请', () => import('./invitations/InvitationCode.vue'), who.managesUsers),

  screen('/pageB/tip/tip', '提示', () => import('./help/NoticeScreen.vue')),
  screen('/pageB/goods/filter/filter', '', () => import('./goods/filter/GoodsFilterPicker.vue')),
  screen('/pageB/goods/setting/setting', '', () => import('./goods/form/FieldCaptions.vue'), who.changesSettings),
  screen('/pageB/goods/add-goods/add-goods', '', () => import('./goods/form/GoodsForm.vue'), who.entersGoods),
  screen('/pageB/goods/cost-analysis/cost-analysis', '', () => import('./goods/details/CostAnalysis.vue')),
  screen('/pageB/goods/crk-details/crk-details', '', () => import('./goods/movements/GoodsMovements.vue')),
  forAll(screen('/pageB/goods/goods-details/goods-details', '', () => import('./goods/details/GoodsDetails.vue'))),
  screen('/pageB/goods/SelectGoods/SelectGoods', '选择货品', () => import('./goods-lines/selection/GoodsSelection.vue')),
  screen('/pageB/goods/SelectGoods/goodCar/goodCar', '已选货品', () => import('./goods-lines/cart/GoodsCart.vue')),
  screen('/pageB/Bluetooth/Bluetooth', '打印预览', () => import('./printing/PrintPreview.vue')),
  screen('/pageB/Bluetooth/BluetoothSetting/BluetoothSetting', '打印设置', () => import('./printing/PrintSettings.vue')),
  screen('/pageB/Bluetooth/BluetoothSetting/ConnectDevices/ConnectDevices', '设备连接', () => import('./printing/PrinterSearch.vue')),
  screen('/pageB/project/project', '项目列表', () => import('./pickers/ProjectPicker.vue')),
  screen('/pageB/ConfirmInOut/ConfirmInOut', '确认调入调出', () => import('./transfers/TransferConfirmation.vue')),
  screen('/pageB/SerialNumQuery/SerialNumQuery', '序列号查询', () => import('./goods/queries/SerialNumberQuery.vue')),
  screen('/pageB/addSerialNum/addSerialNum', '填写序列号', () => import('./goods-lines/entry/SerialNumbers.vue')),
  screen('/pageB/addWatermark/addWatermark', '添加水印', () => import('./pictures/WatermarkScreen.vue')),
  screen('/pageB/uploadImage/uploadImage', '', () => import('./documents/DocumentPictures.vue')),
  screen('/pageB/InventoryQuery/InventoryQuery', '', inventoryQuery, who.seesStock),
  screen('/pageB/componentPage/queryCK/queryCK', '', () => import('./pickers/WarehousePicker.vue')),
  screen('/pageB/componentPage/queryKW/queryKW', '', () => import('./pickers/LocationPicker.vue')),
  screen('/pageB/componentPage/queryList/queryList', '', () => import('./pickers/PeoplePicker.vue')),
  screen('/pageB/componentPage/selectKw/selectKw', '', () => import('./pickers/LocationSpread.vue')),
  screen('/pageB/componentPage/treePage/treePage', '', () => import('./pickers/TreePicker.vue')),
  screen('/pageB/paramSetting/paramSetting', '参数设置', () => import('./parameters/ParametersMenu.vue'), who.changesSettings),
  screen('/pageB/paramSetting/CK_RK_CKsetting/CK_RK_CKsetting', '仓库信息', () => import('./parameters/records/Warehouses.vue'), who.changesSettings),
  screen('/pageB/paramSetting/CK_RK_CKsetting/AddCK/AddCK', '', () => import('./parameters/records/WarehouseForm.vue'), who.changesSettings),
  screen('/pageB/paramSetting/CustomFieldsSetting/CustomFieldsSetting', '修改扩展字段', () => import('./parameters/fields/ExtensionFields.vue'), who.changesSettings),
  screen('/pageB/paramSetting/Location/Location', '库位管理', locations(() => import('@/warehouse/locations/LocationManagement.vue')), who.changesSettings),
  screen('/pageB/paramSetting/RK_CKsetting/RK_CKsetting', '', () => import('./parameters/records/MovementTypes.vue'), who.changesSettings),
  screen('/pageB/paramSetting/Staffmanagement/Staffmanagement', '员工列表', () => import('./parameters/records/Staff.vue'), who.changesSettings),
  screen('/pageB/paramSetting/Staffmanagement/StaffInfo/StaffInfo', '', () => import('./parameters/records/EmployeeForm.vue'), who.changesSettings),
  screen('/pageB/dw/dw', '客户/供应商列表', () => import('./partners/list/PartnerList.vue'), who.listsPartners),
  screen('/pageB/dw/addCompany/addCompany', '', () => import('./partners/form/PartnerScreen.vue'), who.addsPartners),
  screen('/pageB/dw/addVisitRecord/addVisitRecord', '', () => import('./partners/visits/VisitScreen.vue')),
  screen('/pageB/dw/companyDetail/companyDetail', '详情', () => import('./partners/detail/PartnerDetail.vue'), who.seesPartners),
  screen('/pageB/dw/visitRecord/visitRecord', '联系记录', () => import('./partners/visits/VisitList.vue')),
  screen('/pageB/takeGoods/takeGoods', '发货单', () => import('./delivery-notes/GoodsReceipt.vue')),
  screen('/pageB/orderModify/orderModify', '修改订单', () => import('./orders/change/OrderChange.vue'), who.changesOrders),
  screen('/pageB/goods/inventoryDistribution/inventoryDistribution', '库存分布', () => import('./goods/stock/StockDistribution.vue')),
  screen('/pageB/goods/safetyStock/safetyStock', '库存上下限设置', () => import('./goods/limits/StockLimits.vue'), who.changesGoods),
  forAll(screen('/pageB/scrapList/scrap/scrap', '添加报废申请', () => import('./scrap/form/ScrapForm.vue'), who.entersScraps)),
  screen('/pageB/scrapList/scrap/scrapSelectGoods/scrapSelectGoods', '选择货品', () => import('./goods-lines/selection/GoodsSelection.vue')),
  forAll(screen('/pageB/scrapList/scrapList', '报废', () => import('./scrap/list/ScrapList.vue'), who.seesScraps)),
  shared(forAll(screen('/pageB/scrapList/scrapDetail/scrapDetail', '报废申请', () => import('./scrap/detail/ScrapDetail.vue')))),
  screen('/pageB/scrapList/scrap/scrapSelectedItem/scrapSelectedItem', '', () => import('./goods-lines/cart/GoodsCart.vue')),

  screen('/pageC/entry/entry', '入库分析', inFullClient(() => import('@/statistics/analysis/AnalysisScreen.vue'), { type: 1 }), who.seesStatistics),
  screen('/pageC/goOut/goOut', '出库分析', inFullClient(() => import('@/statistics/analysis/AnalysisScreen.vue'), { type: 2 }), who.seesStatistics),
  screen('/pageC/order/order', '采购分析', inFullClient(() => import('@/statistics/analysis/AnalysisScreen.vue'), { type: 4 }), who.seesStatistics),
  screen('/pageC/sale/sale', '销售分析', inFullClient(() => import('@/statistics/analysis/AnalysisScreen.vue'), { type: 3 }), who.seesStatistics),
  screen('/pageC/store/store', '仓库概况', inFullClient(() => import('@/statistics/overview/WarehouseOverview.vue')), who.seesStatistics),
  screen('/pageC/store/goodRank/goodRank', '货品排行', inFullClient(() => import('@/statistics/overview/GoodsRankingScreen.vue')), who.seesStatistics),
  screen('/pageC/everyDayDetail/everyDayDetail', '', inFullClient(() => import('@/statistics/details/PeriodsScreen.vue')), who.seesStatistics),
  screen('/pageC/goodsType/goodsType', '', inFullClient(() => import('@/statistics/details/GoodsTypesScreen.vue')), who.seesStatistics),
  screen('/pageC/orderType/orderType', '', inFullClient(() => import('@/statistics/details/DocumentTypesScreen.vue')), who.seesStatistics),
  screen('/pageC/ranking/ranking', '', inFullClient(() => import('@/statistics/details/RankingScreen.vue')), who.seesStatistics),
  screen('/pageC/OutStatistics/OutStatistics', '滞留时长分析', inFullClient(() => import('./statistics/GoodsInStock.vue')), who.seesAnalyses),
  screen('/pageC/NoOutStatistics/NoOutStatistics', '长期无出库', inFullClient(() => import('./statistics/GoodsInStock.vue'), { isIdle: true }), who.seesAnalyses),
  screen('/pageC/OutDate/OutDate', '有效期明细', inFullClient(() => import('./statistics/GoodsByExpiry.vue')), who.seesAnalyses),
  screen('/pageC/OutDateDetail/OutDateDetail', '有效明细详情', () => import('./statistics/ExpiryByWarehouse.vue'), who.seesAnalyses),
  screen('/pageC/CkGoodVolume/CkGoodVolume', '出库货品排行', inFullClient(() => import('./statistics/GoodsSales.vue')), who.seesAnalyses),
  screen('/pageC/customVolume/customVolume', '', inFullClient(() => import('./statistics/CustomerSales.vue')), who.seesAnalyses),
  screen('/pageC/chartSummary/chartSummary', '汇总', inFullClient(() => import('./statistics/SummaryScreen.vue')), who.seesAnalyses),
  screen('/pageC/webView/webView', '', () => import('./help/WebView.vue')),
  screen('/pageC/manageApplications/manageApplications', '管理常用应用', () => import('./home/HomeGridManagement.vue')),
  screen('/pageC/docList/docList', '单据列表', () => import('./document-list/DocumentLists.vue'), who.listsDocuments),
  shared(screen('/pageC/docList/DBDetail/DBDetail', '调拨单明细', () => import('./transfers/TransferDetail.vue'), who.seesDocuments)),
  screen('/pageC/docList/PDDetail/PDDetail', '盘点单明细', () => import('./stock-counts/StockCountDetail.vue'), who.seesDocuments),
  screen('/pageC/addCkRk/addCkRk', '', () => import('./stock-documents/StockDocumentForm.vue'), who.entersStock),
  screen('/pageC/register/register', '注册', () => import('./sign-in/CompanyRegistration.vue')),
  screen('/pageC/customer/customer', '客服', () => import('./help/CustomerService.vue')),
  screen('/pageC/register/companyList/companyList', '登录', () => import('./sign-in/OrganisationChoice.vue')),
  screen('/pageC/register/role/role', '注册', () => import('./sign-in/RoleChoice.vue')),
  screen('/pageC/register/join/join', '加入组织/账套', () => import('./sign-in/AccountBinding.vue')),
  screen('/pageC/functionSwitch/functionSwitch', '功能开关', () => import('./parameters/FunctionSwitches.vue'), who.changesSettings),
  screen('/pageC/rejectedMessageList/rejectedMessageList', '被驳回单据', () => import('./document-list/rejected/RejectedDocuments.vue')),
  forAll(entry('/pageC/login/login', '登录', SignIn)),
  screen('/pageC/addNewCheck/addNewCheck', '新增盘点', () => import('./stock-counts/StockCountForm.vue'), who.adds('pd')),
  screen('/pageC/Transfer/Transfer', '新增调拨', () => import('./transfers/TransferForm.vue'), who.adds('db')),
  screen('/pageC/selectSleeveLogin/selectSleeveLogin', '选择账套', () => import('./sign-in/AccountSetChoice.vue')),
  screen('/pageC/simpleAccount/simpleAccount', '简易账号管理', () => import('./users/accounts/SimpleAccounts.vue'), who.managesUsers),
  screen('/pageC/simpleAccount/addPermission/addPermission', '添加权限组', () => import('./users/accounts/PermissionGroupEditor.vue'), who.managesUsers),
  screen('/pageC/simpleAccount/addAccounts/addAccounts', '人员/部门', () => import('./users/accounts/GroupMembers.vue'), who.managesUsers),
  screen('/pageC/initPage/initPage', '数据初始化', () => import('./sign-in/InitialisingScreen.vue')),
  screen('/pageC/errorPage/errorPage', '', () => import('./sign-in/ErrorScreen.vue')),
  screen('/pageC/reminder/reminder', '事务列表', () => import('./reminders/ReminderList.vue')),
  screen('/pageC/reminder/reminderDetail/reminderDetail', '事务详情', () => import('./reminders/ReminderDetail.vue')),
  screen('/pageC/reminder/reminderOper/reminderOper', '处理事务', () => import('./reminders/ProcessForm.vue')),
  screen('/pageC/guideApp/guideApp', '', () => import('./sign-in/JoinedScreen.vue')),
  screen('/pageC/complete/complete', '', () => import('./stock-documents/SaveResult.vue')),
  screen(
    '/pageC/simpleAccount/simpleAccountPublic', '简易账号管理',
    withProps(() => import('./users/accounts/SimpleAccounts.vue'), { isInviting: true }), who.managesUsers,
  ),
  screen('/pageC/sendGoodComplete/sendGoodComplete', '', () => import('./delivery-notes/DeliveryNoteSaved.vue')),

  screen('/pageD/warning/warning', '库存预警', () => import('./home/StockWarnings.vue')),
  screen('/pageD/wait/wait', '待办事项', () => import('./home/ToDoSummary.vue')),
  screen('/pageD/SystemSetting/SystemSetting', '系统设置', () => import('./parameters/SystemSettings.vue'), who.changesSettings),
  screen('/pageD/scrapGoods/scrapGoods', '报废台账', () => import('./scrap/ledger/ScrapLedger.vue')),
  screen('/pageD/scrapckset/scrapckset', '报废仓库信息', () => import('./scrap/warehouses/ScrapWarehouses.vue')),
  screen(
    '/pageD/scrapckset/addOrEditScrapck/addOrEditScrapck', '新增仓库', () => import('./scrap/warehouses/ScrapWarehouseForm.vue'),
  ),
  screen('/pageD/purchaseTypeSet/purchaseTypeSet', '采购类型', () => import('./demands/PurchaseTypes.vue'), who.changesSettings),
  screen('/pageD/historySearch/historySearch', '历史搜索', () => import('./pickers/SearchHistory.vue')),
  screen('/pageD/itemDefinition/itemDefinition', '项目信息', () => import('./parameters/records/Projects.vue'), who.changesSettings),
  screen(
    '/pageD/itemDefinition/addorEditItemDefinition/addorEditItemDefinition', '', () => import('./parameters/records/ProjectForm.vue'), who.changesSettings,
  ),
  screen('/pageD/paperSize/paperSize', '选择纸张大小', () => import('./printing/PaperSizes.vue')),
  screen('/pageD/dropValue/dropValue', '下拉选项', () => import('./parameters/fields/DropDownValues.vue'), who.changesSettings),
  screen('/pageD/selectBatch/selectBatch', '选择批次', () => import('./goods-lines/batches/BatchPicker.vue')),
  screen('/pageD/goodsBatch/goodsBatch', '已选货品批次', () => import('./goods-lines/batches/LinesByBatch.vue')),
  screen('/pageD/batchDistribution/batchDistribution', '在库批次分布', () => import('./goods/stock/BatchDistribution.vue')),
  screen('/pageD/repurchase/repurchase', '转采购', () => import('./orders/form/ConversionForm.vue'), who.seesDemands),
  screen('/pageD/repurchase/transferPurchaseSelectGoods/transferPurchaseSelectGoods', '选择货品', () => import('./demands/conversion/ConversionSelection.vue')),
  screen('/pageD/repurchase/chooseReplace/chooseReplace', '选择货品', () => import('./demands/conversion/ReplacementPicker.vue')),
  screen('/pageD/repurchase/transferPurchaseSelectedItem/transferPurchaseSelectedItem', '', () => import('./demands/conversion/ConversionCart.vue')),
  screen('/pageD/addSendGoods/addSendGoods', '发货单', () => import('./delivery-notes/DeliveryNoteForm.vue'), who.seesDocuments),
  screen('/pageD/sendGoodDetail/sendGoodDetail', '发货单详情', () => import('./delivery-notes/HostedDetail.vue'), who.seesDocuments),
  screen('/pageD/warnInfo/warnInfo', '预警信息汇总', () => import('./home/WarningSummary.vue')),
]

/**
 * Adds the paths to the navigation's own types, so a new route in the table is enough to make its
 * address known to the compiler. `typeof routes[number]['path']` is the union of all literal
 * paths, and the record has one key for each, such as `/pageD/wait/wait`. This works only while
 * `routes` has no annotation and the helpers keep `P`: a single path of type `string` would
 * swallow the union, and any text would then pass as a key. A path entered twice goes unnoticed
 * here, because a union merges equal members. Nothing of this exists at run time.
 */
declare module '@/platform/navigation' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface Paths extends Record<typeof routes[number]['path'], true> {}
}
