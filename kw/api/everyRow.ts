import type { Paging } from './types'

/** For lists that people see as a whole: the operations know only pages. */
export const everyRow: Paging = { pageindex: 1, pagesize: 10000 }
