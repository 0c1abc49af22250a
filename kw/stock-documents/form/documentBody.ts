import type { DocumentLine } from '@/kw/goods-lines'
import type { DocumentHeader } from './documentHeader'

/** The document as the server takes it. */
export function documentBody(
  header: DocumentHeader,
  lines: DocumentLine[],
  { atCostPrice }: { atCostPrice: boolean },
) {
  const { warehouse, department, partner, project, custom, isFromStored, ...fields } = header
  return {
    ...fields,
    rkmvdh: '',
    ckmvdh: '',
    rkactype: '',
    ckactype: '',
    ...isFromStored ? {} : { shr: '' },
    ckid: warehouse.id,
    ckname: warehouse.name,
    depid: department.id,
    depname: department.name,
    dwid: partner.id,
    dwname: partner.name,
    projectid: project.id,
    projectName: project.name,
    ...custom,
    crklist: splitByLocation(lines).map((line) => lineBody(line, atCostPrice)),
  }
}

/** One line for each storage location. The server works out what each part is worth. */
export function splitByLocation(lines: DocumentLine[]): DocumentLine[] {
  return lines.flatMap((line) => {
    if (!line.kwArr || line.kwArr.length < 2) return line
    return line.kwArr.map(({ name, msls }) => ({ ...line, kws: name, msl: msls ?? 0 }))
  })
}

function lineBody(line: DocumentLine, atCostPrice: boolean) {
  const text = (key: string) => line[key] ?? ''
  const fields = (to: string, from: string, places: (number | string)[]) =>
    Object.fromEntries(places.map((place) => [`${to}${place}`, text(`${from}${place}`)]))
  return {
    hpd_id: line.hpd_id || 0,
    hpid: line.hpid,
    hpmc: line.HPMC,
    hpbm: line.HPBM,
    txm: line.txm,
    ggxh: line.GGXH,
    hplbName: text('LBS'),
    jldw: line.JLDW,
    msl: line.msl,
    dj: line.dj,
    zj: atCostPrice ? undefined : line.zj,
    taxrate: line.taxRate || 0,
    taxdj: line.taxdj || 0,
    taxzj: line.taxzj || 0,
    isNeedSerialNo: line.isNeedSerialNo,
    serialNos: line.serialNos ?? [],
    projectid: text('projectid'),
    kws: line.kws,
    batchcode: text('batchcode'),
    dqkc: text('kcsl'),
    cbj: text('RKCKJ'),
    bz: text('bz'),
    // The goods' own fields and those of the line have the same names here, apart from their capitals.
    ...fields('hpRes', 'res', [1, 2, 3, 4, 5, 6]),
    ...fields('hpResd', 'hpResd', [1, 2]),
    ...fields('res', 'Res', [1, 2, 3, 4, 5, 6, 7, 8, 'f1', 'f2']),
  }
}
