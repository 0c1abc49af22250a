import type { Choice } from '@/kw/forms/formFields'
import type { ServerRow } from '@/kw/goods-lines'
import type { OrderHeader } from './newOrder'

/** A purchase order that is made from a demand, as the server takes it. */
export function convertedBody(header: OrderHeader, lines: ServerRow[]) {
  const { date, number, warehouse, department, partner, applicant, chosenApplicant, wantedBy, project, remark, contact, phone } = header
  return {
    projectName: project.name,
    projectid: project.id,
    docType: 1,
    mvdt: date,
    orderIndex: number,
    ckid: warehouse.id || '',
    ckname: warehouse.name,
    depname: department.name,
    depid: department.id,
    dwname: partner.name,
    dwid: partner.id || '',
    sqr: applicant,
    sqrid: idOf(applicant, chosenApplicant),
    reqdate: wantedBy,
    note: remark,
    lxr: contact,
    tel: phone,
    ...header.custom,
    requireOrderChangeComfirmDetailRequests: lines,
  }
}

/** A name that was typed belongs to nobody whom the company knows. */
function idOf(name: string, chosen?: Choice): Choice['id'] {
  return chosen?.name === name ? chosen.id : ''
}
