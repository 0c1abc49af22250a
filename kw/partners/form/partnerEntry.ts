import type { PartnerRecord } from '@/kw/api/partnerApi'
import type { Choice } from '@/kw/forms/formFields'
import { parseAddress, parseCompanyName, parseContactName, parsePhoneNumber } from '@/platform/textParsers'

const texts = [
  'dwCode', 'dwName', 'lxr', 'addr', 'tel', 'note', 'swdjh', 'yh', 'zh', 'email', 'www', 'fax', 'yb', 'mylxr', 'mylxrTel',
] as const

/** A customer or supplier while it is entered. */
export interface PartnerEntry extends Record<typeof texts[number], string> {
  /** 1 customer, 2 supplier. */
  classes: (1 | 2)[]
  type: Choice & { index?: string }
}

export function partnerEntry(stored: Partial<PartnerRecord> = {}, classes = classesOf(stored.dwHeadType)): PartnerEntry {
  const entered = Object.fromEntries(texts.map((name) => [name, stored[name] ?? ''])) as Record<typeof texts[number], string>
  return {
    ...entered, classes, type: { id: stored.dwTypeId || '', name: stored.dwType ?? '', index: stored.dwTypeIndex ?? '' },
  }
}

function classesOf(dwHeadType: PartnerRecord['dwHeadType']): (1 | 2)[] {
  return ([1, 2] as const).filter((one) => dwHeadType === one || dwHeadType === 3)
}

/** What the server knows beside the form goes back as it came; a type that has been taken away is left out. */
export function partnerBody({ classes, type, ...entered }: PartnerEntry, stored?: PartnerRecord): Partial<PartnerRecord> {
  const body: Partial<PartnerRecord> = { ...stored, ...entered, dwHeadType: classes.length > 1 ? 3 : classes[0] }
  if (type.id) return { ...body, dwType: type.name, dwTypeId: type.id, dwTypeIndex: type.index ?? '' }
  // Nobody has touched it: the server names types without their ids.
  if (type.name) return body
  delete body.dwType
  delete body.dwTypeId
  delete body.dwTypeIndex
  return body
}

/** Takes a business card or a message apart. */
export function recognized(text: string): Pick<PartnerEntry, 'dwName' | 'addr' | 'lxr' | 'tel'> {
  return { dwName: parseCompanyName(text), addr: parseAddress(text), lxr: parseContactName(text), tel: parsePhoneNumber(text) }
}
