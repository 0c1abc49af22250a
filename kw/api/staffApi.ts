/*
 * Declares the calls that list, search, add, change and delete employees, with the shapes of their
 * rows and entries.
 */
import { get, post } from './operation'
import type { CamelPaging, Id, PagedResult, Paging } from './types'

export interface Employee {
  id: Id
  name: string
  sex?: string | null
  phone?: string | null
  duty?: string | null
  /** Name of a department. */
  dep?: string | null
  address?: string | null
}

/**
 * Unlike in `Employee`, no field may be null or missing: a row's gaps must become strings before
 * it is sent.
 */
export type EmployeeEntry = Record<'name' | 'sex' | 'phone' | 'duty' | 'dep' | 'address', string>

export const getYG = get<PagedResult<Employee>, CamelPaging>('getYG')
export const queryEmployee = get<PagedResult<Employee>, Paging & { name: string }>('queryEmployee')
export const addEmployee = post<unknown, EmployeeEntry>('addEmployee')
export const updateEmployee = post<unknown, EmployeeEntry & { id: Id }>('updateEmployee')
export const delEmployee = post<unknown, { ids: Id[] }>('delEmployee')
