import type { WarehouseName } from '@/kw/api/types'

/** The first real warehouse of the user: several are led by the entry that stands for all. */
export function firstWarehouse(rows: readonly WarehouseName[]): WarehouseName | undefined {
  return rows[rows.length > 1 ? 1 : 0]
}

/** The one that an address names, if only by its id or its name; else the first one. */
export function namedWarehouse(rows: readonly WarehouseName[], ckid: string, ckName: string): WarehouseName | undefined {
  if (ckid && ckName) return { id: ckid, ckName }
  return rows.find((row) => ckid ? String(row.id) === ckid : row.ckName === ckName) ?? firstWarehouse(rows)
}

/** Locations are set up in one warehouse; 0 stands for all of them. */
export function isOne(chosen: WarehouseName | undefined): boolean {
  return Boolean(Number(chosen?.id))
}

/** Another session, which may be that of somebody else, changes a chosen warehouse only when it has to. */
export function isStillThere(chosen: WarehouseName | undefined, rows: readonly WarehouseName[]): boolean {
  return chosen !== undefined && rows.some(({ id }) => String(id) === String(chosen.id))
}
