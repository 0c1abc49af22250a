import { refuse } from '@/service/reply'
import { signIn } from '@/service/signIn'
import { definePublicOperations } from './define'

export const sessionOperations = definePublicOperations({
  gettoken_3_0(request) {
    const { query, cloud, session } = request
    const world = cloud.world(query.text('companyName'))
    const user = world?.users.find(({ userid, name }) => [userid, name].includes(query.text('userName')))
    // Who is signed in may go over to another account set of the same person without a password.
    const isSamePerson = Boolean(session && user && session.user.phoneNo && session.user.phoneNo === user.phoneNo)
    const knowsPassword = user?.passwordDigest === query.text('password')
    if (!world || !user || !(knowsPassword || (isSamePerson && !query.has('password')))) {
      return refusal('公司名称、用户名或密码错误')
    }
    if (user.stopped) return refusal('该用户已停用，请联系管理员')
    if (user.isPublic && query.has('ispublic') && !query.flag('ispublic')) return refusal('该账号只能使用领用功能')
    return signIn(request, user, world)
  },
})

/** Sign-in screens look for the text inside the payload. */
function refusal(errorMsg: string) {
  return refuse(errorMsg, '-1', { errorMsg })
}
