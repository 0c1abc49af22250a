import { inject, type InjectionKey } from 'vue'
import { hearTypedCodes } from '@/platform/scanner/typedCodes'
import { scanText } from './scanText'

/** Gives what a scan button does; each code that is read goes to `take`. */
export type CodeReader = (take: (code: string) => void) => () => void

/** Of front ends that don't scan with the phone's camera themselves. */
export const codeReaderKey: InjectionKey<CodeReader> = Symbol('code reader')

export const readByCamera: CodeReader = (take) => async () => {
  const code = await scanText()
  if (code) take(code)
}

/** For what a screen searches by codes: it takes those, too, that a hardware scanner types without being asked. */
export const useCodeReader: CodeReader = (take) => {
  hearTypedCodes(take)
  return inject(codeReaderKey, readByCamera)(take)
}
