import type { WarehouseName } from '@/kw/api/types'

/** The first real warehouse of the user: several are led by the entry that stands for all. */
export function firstWarehouse(rows: readonly WarehouseName[]): WarehouseName | undefined {
  return rows[rows.length > 1 ? 1 : 0]
}
