/*
 * Supplies the goods a company trades in: a fixed catalogue of compact tuples, and the step that
 * turns one tuple into a full Goods row. The order of the entries matters, because goods are
 * numbered by position and a company may take just the first groups. Further goods for
 * measurements repeat the same tuples under numbered names and go through the same conversion.
 */
import type { Goods } from '@/service/world'
import type { Random } from './random'

/** Second unit and how many units it holds; what else is special about an item. */
interface Extras {
  /**
   * Fills jldw2 and bigNum; an item without it gets an empty text and 0 there.
   */
  pack?: [unit: string, units: number]
  /** Batches with this shelf life in days. */
  shelfLife?: number
  serialNos?: boolean
  /**
   * Leaves both hpbm and hptm empty, though the item still uses up its place number.
   */
  noCode?: boolean
  /**
   * Makes rkckj and ckckj null, so whoever reads them needs a fallback; the price in the tuple
   * must still be given but is ignored.
   */
  noPrice?: boolean
  stopped?: boolean
}

/**
 * The price is what the goods cost coming in; createGoods derives the selling price from it.
 */
type Entry = [name: string, specification: string, unit: string, price: number, extras?: Extras]

/** Goods types, two levels, with the goods in them. */
export const catalogue: Record<string, Record<string, Entry[]>> = {
  食品饮料: {
    饮料: [
      ['矿泉水', '550ml', '瓶', 1.2, { pack: ['箱', 12], shelfLife: 365 }],
      ['乌龙茶饮料 无糖', '500ml', '瓶', 2.6, { pack: ['箱', 15], shelfLife: 270 }],
      ['鲜榨橙汁', '1L 利乐装', '盒', 8.5, { pack: ['箱', 12], shelfLife: 45 }],
      ['苏打水 柠檬味', '330ml', '罐', 2.1, { pack: ['箱', 24], shelfLife: 300 }],
    ],
    粮油: [
      ['东北大米', '5kg', '袋', 32.8, { shelfLife: 360 }],
      ['压榨花生油', '5L', '桶', 109.9, { pack: ['箱', 4], shelfLife: 540 }],
      ['高筋小麦粉', '25kg', '袋', 98, { shelfLife: 240 }],
    ],
    乳制品: [
      ['纯牛奶', '250ml', '盒', 2.45, { pack: ['箱', 24], shelfLife: 180 }],
      ['低温酸奶 原味', '100g×8', '排', 12.6, { shelfLife: 21 }],
    ],
  },
  五金工具: {
    紧固件: [
      ['A&B 螺丝 100%', 'M4×20', '个', 0.08, { pack: ['盒', 500] }],
      ['内六角圆柱头螺钉 304 不锈钢 全牙 加长型', 'M8×120 DIN912', '个', 1.35, { pack: ['盒', 50] }],
      ['膨胀螺栓', 'M10×100', '套', 1.9, { pack: ['盒', 25] }],
      ['弹簧垫圈', 'Φ8', '个', 0.05, { pack: ['包', 1000] }],
    ],
    手动工具: [
      ['活动扳手', '10 寸', '把', 36],
      ['螺丝刀套装 "家用"', '12 件', '套', 49.9],
      ['卷尺', '5m', '把', 11.5],
      ['羊角锤', '0.5kg', '把', 27],
    ],
    电动工具: [
      ['充电式冲击钻', '20V 双电池', '台', 389, { serialNos: true }],
      ['角磨机', '100mm 850W', '台', 219, { serialNos: true }],
    ],
  },
  办公用品: {
    纸品: [
      ['A4 复印纸', '70g 500 张', '包', 18.5, { pack: ['箱', 5] }],
      ['热敏标签纸', '60×40mm 800 张', '卷', 9.8, { pack: ['箱', 40] }],
      ['牛皮纸文件袋', 'A4 加厚', '个', 0.65, { pack: ['包', 50] }],
    ],
    文具: [
      ['中性笔 0.5mm', '按动', '支', 1.1, { pack: ['盒', 12] }],
      ['记号笔', '油性', '支', 2.3, { pack: ['盒', 10] }],
      ['订书机', '12# 省力型', '个', 16.8],
      ['便利贴', '76×76mm', '本', 1.9, { noCode: true }],
    ],
  },
  电子设备: {
    电脑配件: [
      ['笔记本电脑', '14 寸 16G 512G', '台', 4299, { serialNos: true }],
      ['无线鼠标', '静音版', '个', 39],
      ['机械键盘', '87 键 茶轴', '个', 189],
      ['显示器', '27 寸 2K', '台', 1099, { serialNos: true }],
      ['USB-C 扩展坞', '8 合 1', '个', 159, { noPrice: true }],
    ],
    仓储设备: [
      ['手持扫码枪', '二维 无线', '把', 268, { serialNos: true }],
      ['蓝牙标签打印机', '80mm', '台', 459, { serialNos: true }],
      ['电子秤', '30kg/1g', '台', 135],
    ],
  },
  纺织包材: {
    面料: [
      ['棉布100%&#1', '幅宽 1.5m', '米', 16.8, { pack: ['卷', 100] }],
      ['涤纶防水布', '210D 银胶', '米', 9.4, { pack: ['卷', 100] }],
    ],
    包装: [
      ['五层瓦楞纸箱', '60×40×50cm', '个', 6.2, { pack: ['捆', 20] }],
      ['封箱胶带', '60mm×100m', '卷', 4.6, { pack: ['箱', 60] }],
      ['气泡膜', '50cm×100m', '卷', 38],
      ['缠绕膜', '50cm 3kg', '卷', 29.5, { noCode: true }],
    ],
  },
  劳保用品: {
    防护: [
      ['丁腈手套', 'L 100 只', '盒', 32, { shelfLife: 1095 }],
      ['安全帽', 'ABS', '顶', 24.5],
      ['反光背心', '均码', '件', 12.8],
      ['N95 口罩', '50 只', '盒', 68, { shelfLife: 720 }],
      ['防尘口罩(旧款)', '20 只', '盒', 15, { stopped: true }],
    ],
  },
}

const makers = ['华南日用品有限公司', '东成五金制造厂', '得益办公用品有限公司', '启明电子科技有限公司', '江南纺织有限公司']

/** Where an item stands in the company: its place in the catalogue makes its code. */
interface GoodsPlace { id: number; place: number; lbid: number; created: string }

/**
 * Place 7 gives the code HP00007; a place of more than five digits just makes the code longer. The
 * selling price adds 35 percent and is rounded to cents: 2.45 × 135 = 330.75, rounded to 331,
 * gives 3.31. Goods with a shelf life take one more random draw, for res3, so giving an item a
 * shelf life shifts the draws for the goods after it.
 */
export function createGoods(entry: Entry, { id, place, lbid, created }: GoodsPlace, random: Random): Goods {
  const [hpmc, ggxh, jldw, price, extras = {}] = entry
  const { pack, shelfLife, serialNos, noCode, noPrice, stopped } = extras
  const number = String(place).padStart(5, '0')
  return {
    id,
    hpmc,
    ggxh,
    hpbm: noCode ? '' : `HP${number}`,
    hptm: noCode ? '' : `69012345${number}`,
    jldw,
    jldw2: pack?.[0] ?? '',
    bigNum: pack?.[1] ?? 0,
    sccs: random.pick(makers),
    lbid,
    rkckj: noPrice ? null : price,
    ckckj: noPrice ? null : Math.round(price * 135) / 100,
    hpsx: null,
    hpxx: null,
    yxq: shelfLife ?? null,
    cklimitmsl: null,
    bz: '',
    res1: random.pick(['黑色', '白色', '红色', '蓝色', '']),
    res2: random.pick(['广东', '浙江', '江苏', '']),
    res3: shelfLife ? random.pick(['常温', '冷藏']) : '',
    res4: '', res5: '', res6: '', res7: '', res8: '',
    resf1: null, resf2: null, resd1: '', resd2: '',
    isStartBatch: shelfLife !== undefined,
    isNeedSerialNo: serialNos ?? false,
    stopped: stopped ?? false,
    created,
    modified: created,
  }
}

/** Further goods for measurements: the same kinds, numbered. */
export function moreEntries(count: number): Entry[] {
  // The whole catalogue is used here, whatever part of it the company trades in.
  const samples = Object.values(catalogue).flatMap((types) => Object.values(types).flat())
  // The remainder starts the 45 samples over: index 0 gives 矿泉水 1 号, index 45 gives 矿泉水 46 号.
  return Array.from({ length: count }, (_, index) => {
    const [name, specification, unit, price, extras] = samples[index % samples.length]!
    // The overrides stand after the spread so that they win: the opening stock of these goods is
    // booked without serial numbers.
    return [`${name} ${index + 1} 号`, specification, unit, price, { ...extras, stopped: false, serialNos: false }]
  })
}
