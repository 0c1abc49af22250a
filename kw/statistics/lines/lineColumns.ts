/*
 * Builds the columns of a table of stock document lines, each a caption with a function that turns
 * a row into its cell. Missing words become an empty string and missing figures 0. The rights act
 * twice on prices: they decide whether the two columns exist at all, and then row by row what a
 * cell shows.
 */
import type { InOutLineRow } from '@/kw/api/statisticsApi'
import { type PriceRights, seesPrice } from './linePrices'

interface LineColumn {
  caption: string
  /** Of two widths, numbers to the right. */
  look?: 'wide' | 'figure'
  text: (line: InOutLineRow) => string | number
}

const word = (caption: string, field: keyof InOutLineRow, look?: 'wide'): LineColumn =>
  ({ caption, look, text: (line) => line[field] ?? '' })

const figure = (caption: string, field: keyof InOutLineRow): LineColumn =>
  ({ caption, look: 'figure', text: (line) => line[field] || 0 })

export function lineColumns(rights: PriceRights): LineColumn[] {
  // Asked per row, because one table can mix directions: with `stockIns` true and `stockOuts`
  // false, a row with `mddirect` 1 shows its price and one with 2 shows ****.
  const price = (caption: string, field: 'dj' | 'zj'): LineColumn => ({
    caption, look: 'figure', text: (line) => seesPrice(line.mddirect, rights) ? line[field] || 0 : '****',
  })
  return [
    word('单号', 'mvddh', 'wide'),
    { caption: '日期', text: ({ mvddt }) => mvddt?.slice(0, 10) ?? '' },
    word('类型', 'dactType'),
    word('仓库', 'ckname'),
    word('货品编码', 'HPBM'),
    word('货品名称', 'HPMC', 'wide'),
    word('货品类型', 'HPLX'),
    word('规格型号', 'GGXH', 'wide'),
    word('计量单位', 'JLDW'),
    figure('数量', 'sl'),
    ...rights.hasPrices ? [price('单价', 'dj'), price('金额', 'zj')] : [],
    figure('库存数量', 'Azkc'),
    word('部门', 'depName'),
    word('往来单位', 'dwName', 'wide'),
    word('经办人', 'jbr'),
    word('明细备注', 'mbz'),
  ]
}
