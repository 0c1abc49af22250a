import type { ApiReply } from './types'
import { api, type UrlKey } from './urls'

type Rule = (reply: Partial<ApiReply>) => boolean

const always: Rule = () => true

function codes(...handled: string[]): Rule {
  return ({ errorCode }) => handled.includes(String(errorCode))
}

/** Refusals that the screens handle themselves: most of them are questions, after which the same body goes out again. */
const rules: { [key in UrlKey]?: Rule } = {
  addPd: ({ resData }) => Boolean((resData as { rows?: unknown[] } | undefined)?.rows?.length),
  editglobal: codes('-100'),
  addrk: codes('0', '2', '-2', '4'),
  addck: codes('0', '2', '-2', '4'),
  rkedit: codes('0', '2', '4'),
  ckedit: codes('0', '2', '4'),
  orderadd: codes('0', '2', '4'),
  orderedit: codes('0', '2', '4'),
  requiredirectepur: codes('0', '2', '4'),
  requiredirecttransm: codes('0', '2', '4'),
  requireorderpuredit: codes('0', '2', '4'),
  verifyTransm: codes('0', '2'),
  ckverify: codes('0', '2'),
  transmrkconfrim: codes('0', '2', '4'),
  transmckconfrim: codes('0', '2', '4'),
  addTransm: codes('0', '2', '4'),
  addHp: codes('-6'),
  editHp: codes('-6'),
  addbatchno: codes('5', '6'),
  analysisbatchno: always,
  addfunctionasync: always,
  rkckcomfirm: always,
  gettoken_3_0: always,
}

const ruleOf = new Map(Object.entries(rules).map(([key, rule]) => [api[key as UrlKey] as string, rule]))

/** Whether the caller handles this refusal. `url` is the operation's path with its query text. */
export function isHandedBack(url: string, reply: Partial<ApiReply>): boolean {
  return ruleOf.get(url.split('?')[0]!)?.(reply) ?? false
}
