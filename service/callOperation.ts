/*
 * Runs operations of the service in-process: a body becomes a POST request with its query, user
 * and world, and goes straight to the handler listed under its key. A client request takes one
 * step more, as its path is first looked up among the API paths to find that key. Refusals come
 * back as replies, while other errors reach the caller.
 */
import type { RequestOptions } from '@/kw/api/http'
import { api, type UrlKey } from '@/kw/api/urls'
import { operations } from './operations'
import type { OperationKey } from './operations/define'
import { Parameters } from './parameters'
import { Refusal, type Reply } from './reply'
import type { Service } from './server'
import type { World } from './world'

/** For tests: what a user of the company is answered, a refusal included. */
export function callOperation(
  { cloud }: Service, world: World, operation: OperationKey, body: object, userid = 'admin',
): Reply & { resData: any } { // eslint-disable-line @typescript-eslint/no-explicit-any
  try {
    return operations[operation]!({
      method: 'POST', query: new Parameters({ ...body }), body, files: [], origin: 'http://localhost', cloud,
      user: world.users.find((user) => user.userid === userid)!, world,
    }) as Reply & { resData: unknown }
  } catch (error) {
    if (error instanceof Refusal) return { resData: undefined, ...error.reply }
    throw error
  }
}

/** Stands in for the `httpRequest` of the client, without a network between them. */
export async function answerRequest(service: Service, world: World, { url, data }: RequestOptions) {
  const [path, query] = url.split('?')
  const operation = (Object.keys(api) as UrlKey[]).find((key) => api[key] === path)!
  // What is in the data wins over a query parameter of the same name; an array goes through as it
  // is, without the query.
  const body = Array.isArray(data) ? data : { ...Object.fromEntries(new URLSearchParams(query)), ...data as object }
  const reply = callOperation(service, world, operation, body)
  return { statusCode: 200, data: { ...reply, resData: reply.resData ?? reply.ResData } }
}
