import { dayOf } from '@/platform/dates'

/** Which lines of stock-ins (1), stock-outs (2) and stock counts (0) the report shows; without kinds, all of them. */
export interface LineFilter {
  startTime: string
  endTime: string
  hpCompress: string
  ckName: string
  ckid: number | string
  depName: string
  depIndex: string
  dwName: string
  mvdh: string
  docTypes: number[]
}

type KindCode = 'rk' | 'ck' | 'pd'

declare module '@/platform/navigation' {
  interface Answers {
    /** The filter as it was set, its kinds as letters. */
    crkOrderInfoSearch: [filter: Omit<LineFilter, 'docTypes'> & { docTypes: KindCode[] }]
  }
}

/** In the order in which they are sent and shown. */
export const lineKinds = [
  { code: 'rk', number: 1, caption: '入库明细' },
  { code: 'ck', number: 2, caption: '出库明细' },
  { code: 'pd', number: 0, caption: '盘点明细' },
] as const satisfies { code: KindCode, number: number, caption: string }[]

export function emptyFilter(): LineFilter {
  const today = dayOf(new Date())
  return {
    startTime: today, endTime: today, hpCompress: '', ckName: '', ckid: '', depName: '', depIndex: '', dwName: '', mvdh: '', docTypes: [],
  }
}

export function kindNumbers(codes: readonly string[]): number[] {
  return lineKinds.filter(({ code }) => codes.includes(code)).map(({ number }) => number)
}

export function kindCodes(numbers: readonly number[]): KindCode[] {
  return lineKinds.filter(({ number }) => numbers.includes(number)).map(({ code }) => code)
}

export function kindCaptions(numbers: readonly number[]): string[] {
  return lineKinds.filter(({ number }) => numbers.includes(number)).map(({ caption }) => caption)
}
