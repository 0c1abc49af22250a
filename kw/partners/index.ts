/** A customer or supplier as the server lists it. */
export interface PartnerRow {
  id: number
  dwName: string
  /** Contact, telephone and address. */
  lxr?: string | null
  tel?: string | null
  addr?: string | null
  /** Bank and account. */
  yh?: string | null
  zh?: string | null
  /** 1 customer, 2 supplier, 3 both. */
  dwHeadType?: number
}

declare module '@/platform/navigation' {
  interface Answers {
    /** The empty text stands for "none": the opener clears its partner. */
    getDw: [partner: PartnerRow | '']
  }
}
