import type { UrlKey } from '@/kw/api/urls'
import type { Cloud, Session } from '@/service/cloud'
import type { Parameters } from '@/service/parameters'
import type { Reply } from '@/service/reply'
import type { User, World } from '@/service/world'

export interface UploadedFile {
  /** Name of the form field. */
  field: string
  name: string
  type: string
  data: Buffer
}

export interface PublicRequest {
  method: string
  /** The fields of the query string and of the JSON or form body, together. */
  query: Parameters
  /** The JSON body as it came, for the operations that send a bare list. */
  body: unknown
  files: UploadedFile[]
  /** Address under which the client reaches this server, without a slash at the end. */
  origin: string
  /** All companies and sessions, for what goes beyond one company. */
  cloud: Cloud
  /** The caller's session, when there is one. */
  session?: Session
}

export interface ServiceRequest extends PublicRequest {
  /** Who is signed in, and the data of the company he is signed in to. */
  user: User
  world: World
}

/** A key of the URL table, or a path that screens write out themselves, such as uploads. */
export type OperationKey = UrlKey | `/api/${string}`

export type Handler = (request: ServiceRequest) => Reply | Promise<Reply>
type PublicHandler = (request: PublicRequest) => Reply | Promise<Reply>

export type Operations = Partial<Record<OperationKey, Handler>>
export type PublicOperations = Partial<Record<OperationKey, PublicHandler>>

/** Operations of signed-in users. */
export function defineOperations(operations: Operations): Operations {
  return operations
}

/** Operations that answer without a session: sign-in, registration, invitations. */
export function definePublicOperations(operations: PublicOperations): PublicOperations {
  return operations
}
