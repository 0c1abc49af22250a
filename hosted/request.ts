import { readReply, withRows } from '@/kw/api/readReply'
import { RequestEnded } from '@/kw/api/requestEnded'
import type { ApiReply } from '@/kw/api/types'
import { send, type WireRequest } from '@/kw/api/wire'
import { showToast } from '@/platform/feedback'
import { frontEnd } from './frontEnd'
import { readHostUserInfo } from './hostUserInfo'

const TOAST_TIME = 2000

/**
 * Asks the service that the host's session names. What it refuses has been shown when the `await` ends with
 * `RequestEnded`, which nobody needs to catch. Without any answer only a change says so.
 */
export async function request<Result = unknown>(
  method: WireRequest['method'], operation: string, data?: object | string, { isChange = false } = {},
): Promise<ApiReply<Result>> {
  const session = readHostUserInfo()
  if (!session) {
    void showToast('登录消息获取失败', TOAST_TIME)
    throw new RequestEnded()
  }
  const answer = await send(session.WebUrl + frontEnd.operations + operation, {
    method, data, isChange, headers: { Authorization: `Bearer ${session.token}` }, waitingText: '数据加载中',
  })
  // Another session may see something else. What has been changed stays changed.
  if (!isChange && readHostUserInfo()?.token !== session.token) return request(method, operation, data)
  if (!answer) {
    if (isChange) void showToast('请求失败，请检查网络或联系管理员', TOAST_TIME)
    throw new RequestEnded({ answered: false, isTold: isChange })
  }
  const reply = readReply(answer)
  // It may come as true or 1.
  if (reply && Number(reply.status) === 1) {
    if (!isChange) reply.resData = withRows(reply.resData)
    return reply as ApiReply<Result>
  }
  const refusal = reply?.msg || reply?.errorMsg || undefined
  void showToast(refusal ?? '请求错误,请联系管理员', TOAST_TIME)
  // Another session can help where this one is refused.
  if (answer.statusCode === 401) throw new RequestEnded()
  throw reply?.status === undefined ? new RequestEnded({ answered: false, isTold: true }) : new RequestEnded({ refusal })
}
