/*
 * Signs people in by phone number, registers new companies and lets invited people join one. Where
 * a further request is needed, a confirmed phone number is kept under a random key; the next
 * request sends that key instead of the number, and it is forgotten once that request has
 * succeeded. Codes and keys belong to no company yet, so they are stored with the first world of
 * the cloud, which all these methods share. The account operations at the end need a signed-in
 * user: they list the companies of that person and add users in bulk.
 */
import { constants, createHash, createPrivateKey, privateDecrypt, randomInt, randomUUID } from 'node:crypto'
import type { Cloud } from '@/service/cloud'
import { createNewCompany } from '@/service/data/company'
import { allRights, operatorRights } from '@/service/data/rights'
import { findInvitation, isInForce } from '@/service/invitations'
import { timestamp } from '@/service/lookups'
import { insist, ok, refuse } from '@/service/reply'
import { signIn } from '@/service/signIn'
import { insistOnUserManagement, userGroups } from '@/service/userGroups'
import { addUser, iconOf } from '@/service/users'
import { defineTable, seedTables, type User, type World } from '@/service/world'
import { defineOperations, definePublicOperations } from './define'

/** SMS codes by phone number. Nothing sends them here: they are printed, and tests read them. */
export const smsCodes = defineTable(() => new Map<string, string>())

/** Phone numbers that have been confirmed, by the key that stands for them until it has been used. */
const confirmedPhones = defineTable(() => new Map<string, string>())

/** The other half of `smsPublicKey` in the settings. It belongs to this stand-in and protects nothing. */
const smsPrivateKey = createPrivateKey({
  format: 'der',
  type: 'pkcs1',
  key: Buffer.from(`
    MIICWwIBAAKBgQDbzKUPNNqOuPaR4ruTVQl6K87GbAvEnDvtoIL+fCmjSlpST7gcGCsvreeKI+D7w5qiw9pMKNiAl0nHmDI5r8qB2MIJQdcitx
    Qxg0wk7Zhkr++JtwsU3AHSctXdeOVus+stN6qxZhHgfXTBXlKGv5ZmwPqM2qaBkeuJqdhcUFoxwQIDAQABAoGAdE9+qOVXIl9OWzSX/gbp1PSJ
    nwZd09S5Aa4Go5QglIAr+5Kj4noHoFtuQvNpgtCna6ooQlT6/FESgcRQD6auibxZwGppACeSkGO2Yhq1IqgVDwSRL/uZY5unvNs9AgmJ1MEomF
    9t3bHjYkbvdESh21lCKns6ialgdKeriKNC0gECQQD3n5YhejDM2Hp0o0EXO8aWU/3Cxz0nHnc49KOKqSQx3yk/oyrA/5VCA7fVGPHzu6OiMOSc
    DzDIriUleAavvQLZAkEA4zwaZXIvgRjBWG1wQp0fzbmcp41U3b5V0J7YeB0DLmXKXnLvK6tD+Gg1GdX+ADC+yUuqvncna1P3RBCb6SqFKQJAP2
    PKIg3OulHcn0k/m3wA7XDY8GjivcXtzVXLG+8Kxf2T6KeThU6oXfrnr5SwM63gSN/tVgoJegYimkHsrEZdmQJAAI/LeOi5WVZYVAGhP2joBTgq
    PPfKd+naiHN8EX/w3BKAV49tK+x2dIy9ZNz0jceRESpQt7vPqyJAADkSSZdDUQJARIkxyP4bQf12kcL7qqHcOog2cVLKdih+SjuDTNOg3yNMtF
    DAK7tlgVC+dHkcTMte8hdyFyIu1FAYC0ENnqoyDg==
  `, 'base64'),
})

/**
 * Eleven digits, the first a 1 and the second from 3 to 9, with no country code, spaces or dashes.
 */
const isPhone = (text: string) => /^1[3-9]\d{9}$/.test(text)

/**
 * These run without a signed-in user, so each method establishes for itself whom it deals with.
 */
export const signInOperations = definePublicOperations({
  /** A browser has no platform that vouches for a phone number: the number itself is taken for the one-time code. */
  phonelogin(request) {
    const { query, cloud } = request
    // The second step after answer 10087: `token` is now the key from that answer and no longer a
    // phone number.
    if (query.number('tokenIdentity') === 6) return signInToCompany()

    const phone = query.text('token')
    insist(isPhone(phone), '手机号获取失败，请重新授权')
    const accounts = accountsOf(cloud, phone)
    if (accounts.length === 1) return signIn(request, accounts[0]!.user, accounts[0]!.world)
    // One account has signed in by now, so a key is made only for none or several. For none the
    // answer's data is the bare key, for several an object with the companies and the key.
    const key = keep(cloud, phone)
    if (!accounts.length) return refuse('该手机号未注册', '10086', key)
    const companies = accounts.map(({ world }) => ({ companyname: world.companyName, companyid: world.id }))
    return refuse('请选择组织', '10087', { companies, key })

    function signInToCompany() {
      // An unknown or used key gives an empty phone number, for which `accountsOf` finds nobody,
      // so it ends in the same refusal as a wrong company.
      const account = accountsOf(cloud, phoneOf(cloud, query.text('token')))
        .find(({ world }) => world.id === query.number('companyid'))
      insist(account, '登录已过期，请重新授权手机号')
      forget(cloud, query.text('token'))
      return signIn(request, account.user, account.world)
    }
  },

  // Ties a confirmed phone number to an existing user, who can then sign in with the number alone.
  phonebindandlogin(request) {
    const { query, cloud } = request
    const phone = phoneOf(cloud, query.text('token'))
    insist(phone, '登录已过期，请重新授权手机号')
    const world = cloud.world(query.text('companyName'))
    const user = world?.users.find(({ userid, name }) => [userid, name].includes(query.text('userName')))
    // One message covers a wrong company, user name and password, so the answer does not tell
    // which it was. The `password` parameter is compared as sent with the stored digest, so the
    // client has to send the digest.
    insist(world && user && user.passwordDigest === query.text('password'), '公司名称、用户名或密码错误')
    insist(!user.stopped, '该用户已停用，请联系管理员')
    user.phoneNo = phone
    forget(cloud, query.text('token'))
    return signIn(request, user, world)
  },

  checkwexincode({ query, cloud }) {
    const code = query.text('code')
    insist(isPhone(code) && query.text('secret') === signOf(cloud, code), '手机号获取失败，请重新授权')
    return ok({ key: keep(cloud, code) })
  },

  phonelogincodebysignature({ query, cloud }) {
    const phone = query.text('phoneno')
    insist(isPhone(phone), '手机号码格式错误')
    insist(decrypt(query.text('sign')) === cloud.settings.smsSignText, '验证码发送失败')
    // The upper bound is exclusive, so the code has six digits and no leading zero. A new code
    // replaces the earlier one for that number.
    const code = String(randomInt(100000, 1000000))
    smsCodes(cloud.worlds[0]!).set(phone, code)
    console.log(`SMS to ${phone}: ${code}`)
    return ok()
  },

  registeruser_1_0({ query, cloud, origin }) {
    const phone = query.text('phoneno')
    const codes = smsCodes(cloud.worlds[0]!)
    insist(codes.has(phone) && codes.get(phone) === query.text('code'), '验证码错误')
    const pawwword = register(cloud, query.text('companyname'), {
      userid: cloud.settings.registrationAdministrator, name: query.text('contractperson'), phoneNo: phone,
    })
    // Deleted only after `register` has succeeded: if the company name is taken, the same code
    // works for another try.
    codes.delete(phone)
    return ok({ webUrl: `${origin}/`, pawwword })
  },

  // Like `registeruser_1_0`, but the phone number comes from a key and the caller chooses the user
  // id. The password field is also spelled differently in the answer.
  registeruser_1_1({ query, cloud, origin }) {
    const phone = phoneOf(cloud, query.text('token'))
    insist(phone, '注册已过期，请重新授权手机号')
    const orginPassword = register(cloud, query.text('companyname'), {
      userid: query.text('userName'), name: query.text('contractperson'), phoneNo: phone,
    })
    forget(cloud, query.text('token'))
    return ok({ webUrl: `${origin}/`, orginPassword })
  },

  // First step of an invitation. Somebody who already has an account in the inviting company is
  // signed in; anybody else gets a key for `bindpublicuser`. Both need an invitation that is still
  // in force.
  publicuserisbinduser(request) {
    const { query, cloud } = request
    const phone = query.text('code')
    insist(isPhone(phone) && query.text('sign') === signOf(cloud, phone), '手机号获取失败，请重新授权')
    const { world } = invitationFor(cloud, query.text('jsondata'))
    const member = accountsOf(cloud, phone).find((account) => account.world === world)
    return member ? signIn(request, member.user, world) : ok({ isBind: false, cacheKey: keep(cloud, phone) })
  },

  bindpublicuser(request) {
    const { query, cloud } = request
    const key = query.text('cachkey')
    const phone = phoneOf(cloud, key)
    // The signature covers the key here, not the phone number as in `publicuserisbinduser`.
    insist(phone && query.text('sign') === signOf(cloud, key), '邀请已过期，请重新授权手机号')
    const { world, invitation } = invitationFor(cloud, query.text('jsondata'))
    const name = query.text('name').trim()
    insist(name, '请填写姓名')
    // The invitation's `member` comes first in the spread, so it cannot override the id, name and
    // phone number of the person joining. The phone number becomes the user id.
    const user = addUser(world, { ...invitation.member, userid: phone, name, phoneNo: phone })
    invitation.joined.push({ name, phoneno: phone, inviteTime: timestamp(world) })
    forget(cloud, key)
    return signIn(request, user, world)
  },
})

export const accountOperations = defineOperations({
  accountamangementselectinit({ user, cloud }) {
    const rows = accountsOf(cloud, user.phoneNo).map(({ world }) => ({
      id: world.id, companyName: world.companyName, accountName: world.accountName, useStatus: 1,
    }))
    // Its data is still being copied.
    const newest = { id: 0, companyName: '示例分公司', accountName: '示例分公司', useStatus: 0 }
    // The extra entry appears only for somebody with accounts in more than one company.
    return ok({ rows: rows.length > 1 ? [...rows, newest] : rows })
  },

  queryusericon: ({ user, world }) => ok({ icon: iconOf(world, user) }),

  manageuserandgroup({ query, user: administrator, world }) {
    if (query.flag('isIgnore')) return ok()
    insistOnUserManagement(administrator)
    // Existing users are left as they are. `systemIds` goes first, so an id in both lists is added
    // with `allRights` and skipped in the second round.
    for (const [field, rights] of [['systemIds', allRights], ['basicIds', operatorRights]] as const) {
      const groupId = userGroups(world).find((group) => group.rights === rights)?.id
      for (const userid of query.list<string>(field)) {
        if (!world.users.some((user) => user.userid === userid)) addUser(world, { userid, name: userid, rights, groupId })
      }
    }
    return ok()
  },
})

/** The users with this phone number, one in each company: they are the same person. */
function accountsOf(cloud: Cloud, phone: string): { user: User; world: World }[] {
  // `phoneOf` answers an unknown key with an empty string, which must not match users who have no
  // phone number.
  if (!phone) return []
  return cloud.worlds.flatMap((world) => {
    const user = world.users.find(({ phoneNo, stopped }) => phoneNo === phone && !stopped)
    return user ? [{ user, world }] : []
  })
}

function keep(cloud: Cloud, phone: string): string {
  const key = randomUUID()
  confirmedPhones(cloud.worlds[0]!).set(key, phone)
  return key
}

function phoneOf(cloud: Cloud, key: string): string {
  return confirmedPhones(cloud.worlds[0]!).get(key) ?? ''
}

function forget(cloud: Cloud, key: string): void {
  confirmedPhones(cloud.worlds[0]!).delete(key)
}

/**
 * Used for phone numbers and for keys alike. The result is lower-case hex, and callers compare it
 * exactly.
 */
function signOf(cloud: Cloud, secret: string): string {
  return createHash('sha256').update(cloud.settings.signSalt + secret).digest('hex')
}

/** The padding is taken off by hand: newer versions of the library refuse to do it. */
function decrypt(sign: string): string {
  try {
    const block = privateDecrypt({ key: smsPrivateKey, padding: constants.RSA_NO_PADDING }, Buffer.from(sign, 'base64'))
    // The block must start with 0 and 2; filler without zeros follows, then a 0, then the text.
    // Searching from index 2 skips the leading 0. Any failure gives an empty string instead of an
    // error.
    return block[0] === 0 && block[1] === 2 ? block.subarray(block.indexOf(0, 2) + 1).toString() : ''
  } catch {
    return ''
  }
}

function invitationFor(cloud: Cloud, jsondata: string) {
  const found = findInvitation(cloud, jsondata)
  insist(found && isInForce(found.world, found.invitation), '邀请已失效，请联系邀请人重新邀请')
  return found
}

/** Creates a company with its first user, whose password is the answer. */
function register(cloud: Cloud, companyName: string, administrator: Pick<User, 'userid' | 'name' | 'phoneNo'>): string {
  insist(companyName, '请输入公司名称')
  insist(administrator.name && administrator.userid, '请输入联系人')
  insist(!cloud.world(companyName), '该公司名称已被注册')
  const world = createNewCompany(
    Math.max(...cloud.worlds.map(({ id }) => id)) + 1, companyName, { digest: (text) => cloud.digest(text), now: cloud.worlds[0]!.now },
  )
  const { name, phoneNo: phone } = administrator
  Object.assign(world.warehouses[0]!, { userName: name, phone })
  // Whoever counts for the first time says who has done it.
  world.people.push({ id: world.nextId(), name, sex: '男', phone, duty: '', dep: '', address: '' })
  // Eight digits, as the upper bound is exclusive. Only the digest is stored, so the return value
  // is the one place where the password can be read.
  const password = String(randomInt(10000000, 100000000))
  addUser(world, { ...administrator, rights: allRights, passwordDigest: cloud.digest(password) })
  seedTables(world)
  // The company joins the cloud last, so an error in an earlier step leaves no half-made one
  // behind.
  cloud.worlds.push(world)
  return password
}
