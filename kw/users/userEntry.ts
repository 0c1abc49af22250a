import { isSameId } from '@/kw/api/isSameId'
import { pictureAddress } from '@/kw/api/pictureAddress'
import type { Id } from '@/kw/api/types'
import type { StoredUser, UserBody } from '@/kw/api/userApi'
import { type Choice, noChoice, storedChoice } from '@/kw/forms/formFields'
import type { ImageItem } from '@/kw/pictures'

/** A user while he is entered. */
export interface UserEntry {
  /** Empty until somebody has chosen one. */
  picture?: ImageItem
  username: string
  phoneno: string
  employee: Choice
  /** Without a password, a new user signs in by his phone number. */
  hasPassword: boolean
  password: string
  password1: string
  group: Choice
  /** Its id is the index of the type; without one, he looks after all goods. */
  goodsType: Choice
  isLimited: boolean
  ckidlist: Id[]
}

export const newUser: UserEntry = {
  username: '', phoneno: '', employee: noChoice, hasPassword: false, password: '', password1: '', group: noChoice, goodsType: noChoice,
  isLimited: false, ckidlist: [],
}

/** The server names the warehouses in one text, and none when he may use all. */
export function readUser(user: StoredUser, groups: readonly Choice[], warehouses: readonly Choice[]): UserEntry {
  const ids = user.ckidlist ? user.ckidlist.split(',') : []
  return {
    ...newUser,
    username: user.name, phoneno: user.phoneno ?? '', employee: { id: user.eid || 0, name: user.employeename ?? '' },
    group: groups.find(({ id }) => isSameId(id, user.gid)) ?? noChoice, goodsType: storedChoice(user.hplxindex, user.hplxname),
    isLimited: ids.length > 0,
    // One that is no longer offered stays his.
    ckidlist: ids.map((id) => warehouses.find((warehouse) => isSameId(warehouse.id, id))?.id ?? id),
    picture: user.icon ? { id: '', ImageURL: pictureAddress(user.icon) } : undefined,
  }
}

export function userBody({ username, phoneno, employee, password, group, goodsType, isLimited, ckidlist }: UserEntry): UserBody {
  return {
    ckidlist: isLimited ? ckidlist : [], gid: group.id, hplxindex: String(goodsType.id), password, phoneno, username,
    employeename: employee.name, eid: employee.id,
  }
}

const kinds = [/[a-z]/, /\d/, /[A-Z]/, /[^a-zA-Z\d]/]

/** Why a password is too weak. */
export function passwordFault(password: string): string | undefined {
  if (password.length < 6 || password.length > 15) return '密码长度为6~15'
  const isMixed = !password.includes(' ') && kinds.filter((kind) => kind.test(password)).length > 1
  return isMixed ? undefined : '密码必须包含大写字母、小写字母、数字、特殊字符的其中两种及以上，不允许有空格'
}
