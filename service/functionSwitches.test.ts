// @vitest-environment node
import { expect, test } from 'vitest'
import settings from '@/kw/public/settings.json'
import { callOperation } from './callOperation'
import { createService } from './server'

interface Row { key: string, controlName: string, value: unknown, childs: Row[][] }

test('each function that can be switched off can be switched on again, sent as it was shown', () => {
  const service = createService({ settings })
  const { world } = service
  const rows = (): Row[] => callOperation(service, world, 'queryfunctionasync', {}).resData.rows
    .flatMap((row: Row) => row.controlName ? row : row.childs.flat())
  const turn = (key: string) => {
    const row = rows().find((one) => one.key === key)!
    const { status } = callOperation(service, world, 'addfunctionasync', { functions: [{ ...row, value: !row.value }] })
    return [Boolean(status), rows().find((one) => one.key === key)!.value !== row.value]
  }
  for (const { key } of rows()) {
    for (const [isTaken, hasChanged] of [turn(key), turn(key)]) expect([key, hasChanged]).toEqual([key, isTaken])
  }
})
