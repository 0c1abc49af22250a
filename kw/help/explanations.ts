/*
 * Holds the help texts as plain data: a name leads to an explanation, which has one or more flows,
 * each a row of illustrated steps. Nothing is computed or translated here, and the order of the
 * arrays is the order of the procedure. The worked sums under `cost` are written out by hand and
 * build on each other: (10 × 10 + 10 × 12) ÷ 20 = 11 gives 5 × 11 = 55, while first-in-first-out
 * takes 5 × 10 = 50 and then 5 × 10 + 5 × 12 = 110. Changing one quantity or price means reworking
 * the later steps and both flows.
 */
import {
  BadgeCheck, Boxes, Calculator, ClipboardPen, Coins, FileClock, PackageCheck, PackageMinus, PackagePlus, Pencil, ScanLine, Truck, Undo2,
} from '@lucide/vue'
import type { Component } from 'vue'
import { functionIcons } from '@/kw/components/functionIcons'

/**
 * One course of events from start to end. Flows of the same explanation are independent of each
 * other: under `order` they cover different documents, under `crkCheck` and `cost` they are
 * alternatives to compare, so each must make sense without the one before it.
 */
export interface Flow {
  title: string
  note: string
  steps: { icon: Component, title: string, text: string }[]
}

/**
 * The keys of `explanations` are open strings, so the compiler does not catch a misspelt name;
 * looking one up yields undefined at run time.
 */
interface Explanation {
  title: string
  flows: Flow[]
}

/**
 * The three order flows hold this same object, so a change of its wording reaches purchase, sale
 * and requisition alike.
 */
const audit = { icon: BadgeCheck, title: '审核', text: '有审核权限的同事通过后才能执行' }

/** What question marks and tips explain, by the name that they open their screen with. */
export const explanations: Record<string, Explanation> = {
  order: {
    title: '订单模块',
    flows: [
      {
        title: '采购订单',
        note: '先下单、后收货，随时知道还有多少没到',
        steps: [
          { icon: functionIcons.purchase, title: '新增采购单', text: '写明供应商、货品、数量和到货时间' },
          audit,
          { icon: functionIcons.stockIn, title: '执行入库', text: '货到多少，入库多少，可以分多次' },
          { icon: PackagePlus, title: '库存增加', text: '订单显示已执行和未执行的数量' },
        ],
      },
      {
        title: '销售订单',
        note: '先接单、后发货，不漏发、不多发',
        steps: [
          { icon: functionIcons.sale, title: '新增销售单', text: '写明客户、货品、数量和交货时间' },
          audit,
          { icon: functionIcons.stockOut, title: '执行出库', text: '发多少，出库多少，可以分多次' },
          { icon: PackageMinus, title: '库存减少', text: '订单显示已执行和未执行的数量' },
        ],
      },
      {
        title: '领用申请',
        note: '同事申请，仓库发放，每件物品有据可查',
        steps: [
          { icon: functionIcons.requisition, title: '提交申请', text: '写明要领用的货品和数量' },
          audit,
          { icon: functionIcons.stockOut, title: '领用出库', text: '仓库按申请发放，库存减少' },
        ],
      },
    ],
  },
  signFor: {
    title: '如何签收',
    flows: [
      {
        title: '收货人扫码签收',
        note: '货到后，收货人自己确认',
        steps: [
          { icon: Truck, title: '货品送达', text: '发货单随货同行，单上印有二维码' },
          { icon: ScanLine, title: '扫一扫', text: '在首页点“扫一扫”，扫描发货单上的二维码' },
          { icon: PackageCheck, title: '确认收货', text: '核对货品明细，填写签收人后确认' },
        ],
      },
      {
        title: '手动确认收货',
        note: '收货人不方便扫码时，由发货方代为登记',
        steps: [
          { icon: ClipboardPen, title: '打开发货单详情', text: '在出库单明细的“发货情况”中点“查看详情”' },
          { icon: Pencil, title: '手动确认收货', text: '填写签收人和签收时间后确认' },
        ],
      },
    ],
  },
  crkCheck: {
    title: '出入库单审核模式',
    flows: [
      {
        title: '未开启审核',
        note: '适合一个人管理的仓库',
        steps: [
          { icon: ClipboardPen, title: '提交出入库单', text: '保存后立即生效' },
          { icon: Boxes, title: '库存变化', text: '入库增加，出库减少' },
        ],
      },
      {
        title: '开启审核',
        note: '适合多人协作，先检查、后生效',
        steps: [
          { icon: ClipboardPen, title: '提交出入库单', text: '单据进入“待审核”，库存不变' },
          { icon: FileClock, title: '等待审核', text: '审核人在首页“待办事项”中看到单据' },
          { icon: PackageCheck, title: '审核通过', text: '库存这时才变化' },
          { icon: Undo2, title: '被驳回', text: '库存不变，修改后可以重新提交' },
        ],
      },
    ],
  },
  cost: {
    title: '成本算法',
    flows: [
      {
        title: '移动平均算法',
        note: '每次入库后重新计算平均单价，出库按平均单价计算成本',
        steps: [
          { icon: functionIcons.stockIn, title: '第一次入库', text: '10 件，每件 10 元' },
          { icon: functionIcons.stockIn, title: '第二次入库', text: '10 件，每件 12 元' },
          { icon: Calculator, title: '平均单价 11 元', text: '(10 × 10 + 10 × 12) ÷ 20' },
          { icon: Coins, title: '出库 5 件，成本 55 元', text: '5 × 11' },
        ],
      },
      {
        title: '先入先出',
        note: '先入库的先出库，每个仓库独立核算成本',
        steps: [
          { icon: functionIcons.stockIn, title: '第一次入库', text: '10 件，每件 10 元' },
          { icon: functionIcons.stockIn, title: '第二次入库', text: '10 件，每件 12 元' },
          { icon: Coins, title: '出库 5 件，成本 50 元', text: '都来自第一次入库：5 × 10' },
          { icon: Coins, title: '再出库 10 件，成本 110 元', text: '5 × 10 + 5 × 12' },
        ],
      },
    ],
  },
}
