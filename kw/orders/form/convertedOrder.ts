import type { Choice } from '@/kw/forms/formFields'
import type { ServerRow } from '@/kw/goods-lines'
import { commonBody, type OrderHeader } from './newOrder'

/** A purchase order that is made from a demand, as the server takes it. */
export function convertedBody(header: OrderHeader, lines: ServerRow[]) {
  const { date, warehouse, department, partner, applicant, chosenApplicant, project } = header
  return {
    ...commonBody(header),
    docType: 1,
    mvdt: date,
    orderIndex: header.number,
    ckid: warehouse.id || '',
    ckname: warehouse.name,
    depid: department.id,
    dwid: partner.id || '',
    sqrid: idOf(applicant, chosenApplicant),
    projectName: project.name,
    lxr: header.contact,
    note: header.remark,
    requireOrderChangeComfirmDetailRequests: lines,
  }
}

/** A name that was typed belongs to nobody whom the company knows. */
function idOf(name: string, chosen?: Choice): Choice['id'] {
  return chosen?.name === name ? chosen.id : ''
}
