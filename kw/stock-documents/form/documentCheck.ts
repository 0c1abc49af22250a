import type { CompanySettings } from '@/kw/company/company'
import type { Demand } from '@/kw/forms/formFields'
import { type DocumentLine, needsSerialNumbers } from '@/kw/goods-lines'
import { t } from '@/kw/locale'
import { type Direction, directions } from '@/kw/stock-documents/directions'
import { isInWeCom } from '@/platform/workPlatforms'
import type { DocumentHeader } from './documentHeader'

export function departmentCaption(): string {
  return isInWeCom() ? '业务部门' : '部门'
}

/** What a company may require, in the order in which it is asked for. */
export function headerDemands(direction: Direction, header: DocumentHeader): Demand[] {
  const { partner, person } = directions[direction]
  const fields: [column: string, value: string, caption: string][] = [
    ['depname', header.department.name, departmentCaption()],
    ['dwname', header.partner.name, partner],
    ['lyr', header.jhr, person],
    ['jbr', header.jbr, '经办人'],
    ['projectid', header.project.name, '归属项目'],
    ['tel', header.tel, '联系电话'],
    ['bz', header.bz, '备注'],
  ]
  return fields.map(([column, value, caption]) => [column, value, t(`${caption}不能为空`)])
}

/** Whether a line lacks the serial numbers that its goods and the direction ask for. */
export function lacksSerialNumbers(lines: DocumentLine[], direction: Direction, company: CompanySettings): boolean {
  return needsSerialNumbers(direction, company)
    && lines.some(({ isNeedSerialNo, serialNos }) => Boolean(isNeedSerialNo) && !serialNos?.length)
}
