import { inject, type InjectionKey } from 'vue'
import { scanText } from './scanText'

/** Gives what a scan button does; each code that is read goes to `take`. */
export type CodeReader = (take: (code: string) => void) => () => void

/** Of front ends that don't scan with the phone's camera themselves. */
export const codeReaderKey: InjectionKey<CodeReader> = Symbol('code reader')

export const useCamera: CodeReader = (take) => async () => {
  const code = await scanText()
  if (code) take(code)
}

export const useCodeReader: CodeReader = (take) => inject(codeReaderKey, useCamera)(take)
