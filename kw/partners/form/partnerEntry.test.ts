/*
 * Takes a stored partner through the entry form and back into the body for the server, then tries
 * the splitting of pasted text.
 */
import { expect, test } from 'vitest'
import type { PartnerRecord } from '@/kw/api/partnerApi'
import { partnerBody, partnerEntry, recognized } from './partnerEntry'

/**
 * Head type 3 becomes the classes 1 and 2 and turns into 3 again on the way back. The null `tel`
 * comes back as an empty text.
 */
const stored: PartnerRecord = {
  id: 7, dwName: 'A&B #1', dwHeadType: 3, dwTypeId: 4, dwType: '经销商', dwTypeIndex: '0001.', tel: null, www: 'x',
}

test('a partner that nobody has changed goes back as it came', () => {
  expect(partnerBody(partnerEntry(stored), stored)).toMatchObject({ ...stored, tel: '' })
})

test('a type that came without its id stays', () => {
  // Without an id only the name shows that there is a type, and the stored type fields then stay
  // in the body.
  const named: PartnerRecord = { ...stored, dwTypeId: undefined, dwTypeIndex: undefined }
  expect(partnerBody(partnerEntry(named), named)).toMatchObject({ dwType: '经销商' })
})

test('a type that was taken away is left out, and one class alone can remain', () => {
  const body = partnerBody({ ...partnerEntry(stored), classes: [2], type: { id: '', name: '' } }, stored)
  expect(body).toMatchObject({ id: 7, dwHeadType: 2 })
  // `toMatchObject` accepts additional keys, so type fields left behind have to be looked for
  // separately.
  expect(Object.keys(body).filter((key) => key.startsWith('dwType'))).toEqual([])
})

test('pasted text falls into place, whatever stands between its parts', () => {
  expect(recognized('杭州海通贸易有限公司，杨小姐\t13939365124;浙江省杭州市滨江区江南大道16号。近地铁')).toEqual({
    dwName: '杭州海通贸易有限公司', lxr: '杨小姐', tel: '13939365124', addr: '浙江省杭州市滨江区江南大道16号',
  })
  expect(recognized('电话:13939365124')).toEqual({ dwName: '', lxr: '', tel: '', addr: '' })
})
