import type { Query } from '@/platform/navigation'

/**
 * The server's key for a phone number that it has confirmed. It signs people in, so it travels to the next screen in
 * the history entry and never in the address, which people copy and share.
 */
export function withPhoneKey(key: string): { confirmedPhone: { key: string } } {
  return { confirmedPhone: { key } }
}

export function readPhoneKey(query: Query): string {
  return query.value<{ key: string }>('confirmedPhone')?.key ?? ''
}
