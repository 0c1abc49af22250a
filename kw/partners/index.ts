import type { PartnerRow } from '@/kw/api/goodsApi'

export type { PartnerRow }

declare module '@/platform/navigation' {
  interface Answers {
    /** The empty text stands for "none": the opener clears its partner. */
    getDw: [partner: PartnerRow | '']
  }
}
