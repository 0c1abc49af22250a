import { t } from '@/kw/locale'

/** A reference holds `ww-open-data` and quotes its values; the second one is the user's id. */
export function weComUserId(value: string | null | undefined): string | undefined {
  if (!value?.includes('ww-open-data')) return undefined
  return [...value.matchAll(/"([^"]*)"/g)][1]?.[1] ?? ''
}

/** For labels that are read out: there the platform cannot put in the name. */
export function spokenName(value: string): string {
  return weComUserId(value) === undefined ? value : t('人员')
}
