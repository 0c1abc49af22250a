/*
 * Sets up four companies by passing each one's size, switches and users to `createCompany`. The
 * order of the list matters, because callers take the first entry as their default. That entry
 * receives the surroundings unchanged, while the others get a copy with `goods` set to undefined,
 * so goods supplied from outside reach the first company alone.
 */
import type { World } from '@/service/world'
import { createCompany, type Surroundings } from './company'

/** The companies of the stand-in; the first is the one that tests and demonstrations use. */
export function createWorlds(surroundings: Surroundings): World[] {
  // Companies 1, 3 and 4 spread these switches. Company 2 spells out all three as false, so a
  // switch added here has to be added there by hand as well.
  const everything = { batches: true, serialNos: true, tax: true }
  return [
    createCompany({
      id: 1, companyName: '示例仓储', accountName: '示例仓储', audit: false, ...everything,
      warehouses: [
        { name: '深圳中心仓', rows: 6 }, { name: '广州分仓', rows: 4 }, { name: 'A&B 仓#1', rows: 0 },
        { name: '旧仓库', rows: 1, stopped: true },
      ],
      types: 6, days: 395, documents: 600,
      users: ['admin', 'keeper', 'viewer', 'requisition', 'refused'],
    }, surroundings),
    createCompany({
      id: 2, companyName: '示例贸易', accountName: '示例贸易', audit: false, batches: false, serialNos: false, tax: false,
      warehouses: [{ name: '门店仓', rows: 0 }, { name: '后仓', rows: 0 }],
      types: 1, days: 60, documents: 30, users: ['admin'],
      features: { isstratkw: false, isprojectmanagement: false, isStartPurRequrie: false, isLchgl: false },
    }, { ...surroundings, goods: undefined }),
    createCompany({
      id: 3, companyName: '审核仓储', accountName: '审核仓储', audit: true, ...everything,
      warehouses: [{ name: '主仓', rows: 2 }, { name: '备用仓', rows: 1 }],
      types: 3, days: 60, documents: 60, users: ['admin', 'keeper'],
    }, { ...surroundings, goods: undefined }),
    createCompany({
      id: 4, companyName: '体验仓储', accountName: '体验仓储', audit: false, ...everything,
      warehouses: [{ name: '体验仓', rows: 1 }, { name: '体验分仓', rows: 1 }],
      types: 3, days: 30, documents: 30, users: ['体验用户'], features: { isStartMultiManagement: false },
    }, { ...surroundings, goods: undefined }),
  ]
}
