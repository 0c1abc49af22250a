/*
 * Turns an HTTP request into an answer: the result of an operation, a picture, a fixed page, JSON
 * for the front ends or a static file. `createService` builds the cloud and its worlds once, and
 * all requests work on them. A request enters at `handle` and goes to `answer`, which chooses by
 * path; paths below `/api/` go on to `operate`, which parses the body, logs the call, checks the
 * session and runs the handler. Failures travel as exceptions: `operate` turns a `Refusal` into an
 * ordinary reply, and `handle` turns the rest into an HTTP status.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import type { Settings } from '@/kw/api/settings'
import { api, type UrlKey } from '@/kw/api/urls'
import { Cloud, type Session } from './cloud'
import { createWorlds } from './data'
import { commonPictures } from './data/pictures'
import { hostAppData } from './hostApp'
import { operations, publicOperations } from './operations'
import type { OperationKey, PublicRequest, UploadedFile } from './operations/define'
import { outsidePage } from './outsidePage'
import { Parameters, type Fields } from './parameters'
import { insist, Refusal, type Reply } from './reply'
import { isShared } from './sharedLink'
import { createStaticFiles } from './staticFiles'
import { seedTables, type World } from './world'

interface ServiceOptions {
  settings: Settings
  /** The clock, for tests that need a fixed day. */
  now?: () => Date
  /** Size of the catalogue, for measurements. */
  goods?: number
  /** Folder of the built front ends. */
  files?: string
  /** Lets sessions outlive a restart with the same key. */
  sessionKey?: string
}

export interface LogEntry {
  method: string
  path: string
  operation: OperationKey | ''
  query: Fields
  body: unknown
}

export interface Service {
  handle: (req: IncomingMessage, res: ServerResponse) => void
  /** The data of the first company, as the handlers hold it. */
  world: World
  cloud: Cloud
  log: LogEntry[]
}

/**
 * 64 MiB, or 67,108,864 bytes. `readBody` counts while the chunks arrive, so a larger body is
 * given up before it has been collected whole; one of exactly this size still passes.
 */
const largestBody = 64 * 1024 * 1024

/** An answer without an envelope: what is wrong is the request itself. */
class HttpError extends Error {
  constructor(readonly statusCode: number, message: string) {
    super(message)
  }
}

const operationOf = new Map<string, OperationKey>(
  (Object.keys(api) as UrlKey[]).map((key) => [api[key], key]),
)

/** The front ends of host apps name the statistics without their group, one of them below `App`. */
function findOperation(path: `/api/${string}`): OperationKey {
  // Both `/api/appckinfoanalyse` and `/api/App/appckinfoanalyse` become
  // `/api/Statistics/appckinfoanalyse`. The lookahead wants a single word after the prefix, so
  // `/api/Nowhere/nothing` stays as it is.
  const listed = path.replace(/^\/api\/(App\/)?(?=\w+$)/, '/api/Statistics/')
  // A path that is listed as it stands wins over the rewritten one. An unknown path comes back as
  // its own key, and `operate` answers 404 if no handler is filed under it.
  return operationOf.get(path) ?? operationOf.get(listed) ?? path
}

export function createService(options: ServiceOptions): Service {
  const { settings } = options
  const cloud = new Cloud(settings, [], options.sessionKey)
  // The worlds need the `digest` of the cloud, so the cloud has to exist first and gets its worlds
  // afterwards.
  cloud.worlds.push(...createWorlds({
    digest: (password) => cloud.digest(password),
    now: options.now ?? (() => new Date()),
    goods: options.goods,
  }))
  cloud.worlds.forEach(seedTables)
  const log: LogEntry[] = []
  const serveFile = createStaticFiles(options.files ?? fileURLToPath(new URL('../dist', import.meta.url)))
  const serveOwnFile = createStaticFiles(fileURLToPath(new URL('public', import.meta.url)))
  const picturePath = new URL(settings.imageUrl, 'http://localhost').pathname

  async function answer(req: IncomingMessage, res: ServerResponse, url: URL): Promise<void> {
    const isOperation = url.pathname.startsWith('/api/')
    if (isOperation || url.pathname.startsWith(picturePath)) {
      res.setHeader('Access-Control-Allow-Origin', '*')
      // A browser's preflight carries no token, so it must be answered before `operate` asks for a
      // session. `Authorization` is named because a wildcard would not cover it.
      if (req.method === 'OPTIONS') {
        res.setHeader('Access-Control-Allow-Headers', 'Authorization, Accept-Language, Content-Type')
        res.setHeader('Access-Control-Allow-Methods', 'GET, POST, DELETE')
        res.setHeader('Access-Control-Max-Age', '600')
        res.writeHead(204).end()
        return
      }
    }
    if (isOperation) return sendJson(res, await operate(req, url))
    if (url.pathname.startsWith(picturePath)) return sendPicture(res, url)
    if (url.pathname.startsWith('/outside/')) {
      res.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' }).end(outsidePage)
      return
    }
    if (url.pathname === '/host/company.json') {
      return sendJson(res, hostAppData(cloud, url.searchParams.get('user') ?? '', ownSession(req), originOf(req)))
    }
    // People try to print here without a printer.
    if (url.pathname === '/kw/settings.json') return sendJson(res, { ...settings, simulatedPrinters: true })
    if (url.pathname === '/') {
      res.writeHead(302, { Location: '/kw/' }).end()
      return
    }
    const path = decodePath(url.pathname)
    // Own files win over built ones of the same path. Both calls need their `await`: a bare
    // promise is truthy, and the search would end at the first.
    if (!await serveOwnFile(req, res, path) && !await serveFile(req, res, path)) throw new HttpError(404, `Nothing at ${path}`)
  }

  function sessionOf({ headers }: IncomingMessage): Session | undefined {
    return cloud.session(/^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1] ?? '')
  }

  /** Nobody signs in by a document that was shared with him. */
  function ownSession(req: IncomingMessage): Session | undefined {
    const session = sessionOf(req)
    return session?.sharedMvdh === undefined ? session : undefined
  }

  async function operate(req: IncomingMessage, url: URL): Promise<Reply> {
    const path = url.pathname as `/api/${string}`
    const operation = findOperation(path)
    const contentType = req.headers['content-type'] ?? ''
    const data = await readBody(req)
    // Whatever is not multipart is read as JSON, even if the content type says plain text or is
    // missing.
    const form = await readForm(contentType, data)
    const body = form ? form.fields : parseJson(data)
    const query = queryFields(url)
    const publicHandler = publicOperations[operation]
    const handler = operations[operation]
    // Logged before handler and session are checked, so calls answered with 404 or 401 appear too.
    // A body that cannot be parsed throws earlier and leaves no entry.
    log.push({
      method: req.method ?? 'GET', path, operation: publicHandler || handler ? operation : '', query, body: withoutPassword(body),
    })
    if (!publicHandler && !handler) throw new HttpError(404, `No operation at ${path}`)

    // Fields of the body win: `?page=1` with `{"page":2}` gives 2. A list has no field names and
    // reaches the handler through `body` alone.
    const fields = body && typeof body === 'object' && !Array.isArray(body) ? { ...query, ...body } : query
    const session = sessionOf(req)
    const request: PublicRequest = {
      method: req.method ?? 'GET',
      query: new Parameters(fields),
      body,
      files: form?.files ?? [],
      origin: originOf(req),
      cloud,
      session: ownSession(req),
    }
    try {
      // The `await` keeps a rejected promise inside this `try`; without it a `Refusal` would end
      // as status 500.
      if (publicHandler) return await publicHandler(request)
      if (!session) throw new HttpError(401, 'No valid session')
      insist(session.sharedMvdh === undefined || isShared(session, operation, request.query), '该链接只能查看分享的单据')
      // The handler exists here: a path with neither kind has thrown above, and a public one has
      // returned.
      return await handler!({ ...request, user: session.user, world: session.world })
    } catch (error) {
      if (error instanceof Refusal) return error.reply
      throw error
    }
  }

  function sendPicture(res: ServerResponse, url: URL): void {
    // `small/a.png` and `a.png` give the same picture, in full size.
    const path = decodePath(url.pathname).slice(picturePath.length).replace(/^small\//, '')
    for (const pictures of [commonPictures, ...cloud.worlds.map((world) => world.pictures)]) {
      const picture = pictures.find((entry) => entry.path === path)
      if (!picture) continue
      res.writeHead(200, {
        'Content-Type': picture.mime,
        'Content-Length': picture.data.length,
        'Cache-Control': 'public, max-age=86400',
        // A picture may be whatever a user has uploaded: it must never run as a page of this address.
        'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
        'X-Content-Type-Options': 'nosniff',
      }).end(picture.data)
      return
    }
    throw new HttpError(404, `No picture ${path}`)
  }

  return {
    handle(req, res) {
      // The host only serves to make the path parseable. A target that does not begin with a
      // slash, such as `*`, counts as `/`.
      const url = new URL(`http://localhost${req.url?.startsWith('/') ? req.url : '/'}`)
      answer(req, res, url).catch((error: unknown) => {
        // Whoever asked has gone in the middle of it.
        if ((error as NodeJS.ErrnoException).code === 'ECONNRESET') return
        const status = error instanceof HttpError ? error.statusCode : 500
        if (status === 500) console.error(req.method, url.pathname, error)
        // Once the headers are out the status cannot change, so cutting the connection is what
        // tells the client of the failure.
        if (res.headersSent) return void res.destroy()
        // Front ends of host apps show what the server says.
        if (status === 401) return sendJson(res, { msg: '登录信息已失效，请重新登录' }, status)
        res.writeHead(status, { 'Content-Type': 'text/plain; charset=utf-8' })
        res.end(status === 500 ? 'The service has failed' : (error as Error).message)
      })
    },
    world: cloud.worlds[0],
    cloud,
    log,
  }
}

/** Nobody finds a password in a log. */
function withoutPassword(body: unknown): unknown {
  // Masks a copy, because the handler still needs the real password from the same body.
  return body && typeof body === 'object' && 'password' in body ? { ...body, password: '***' } : body
}

function originOf(req: IncomingMessage): string {
  return `http://${req.headers.host ?? 'localhost'}`
}

function sendJson(res: ServerResponse, reply: object, status = 200): void {
  res.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8', 'Cache-Control': 'no-store' })
  res.end(JSON.stringify(reply))
}

function decodePath(pathname: string): string {
  try {
    return decodeURIComponent(pathname)
  } catch {
    throw new HttpError(400, 'The address is malformed')
  }
}

async function readBody(req: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of req as AsyncIterable<Buffer>) {
    size += chunk.length
    if (size > largestBody) throw new HttpError(413, 'The request is too large')
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}

/** Nothing when the body is no form. */
async function readForm(type: string, data: Buffer): Promise<{ fields: Fields, files: UploadedFile[] } | undefined> {
  if (!/^multipart\/form-data/i.test(type)) return undefined
  // `Response` lends its multipart parser. It finds the boundary in the content type, which is why
  // the header is passed on unshortened.
  const form = await new Response(new Uint8Array(data), { headers: { 'Content-Type': type } }).formData().catch(() => {
    throw new HttpError(400, 'The body is no valid form')
  })
  const fields: Fields = {}
  const files: UploadedFile[] = []
  for (const [field, value] of form) {
    if (typeof value === 'string') fields[field] = value
    else files.push({ field, name: value.name, type: value.type, data: Buffer.from(await value.arrayBuffer()) })
  }
  return { fields, files }
}

function parseJson(data: Buffer): unknown {
  // An empty body is no error, so a GET gets by with its query alone.
  if (!data.length) return undefined
  try {
    return JSON.parse(data.toString('utf8'))
  } catch {
    throw new HttpError(400, 'The body is no valid JSON')
  }
}

/** A repeated parameter becomes a list. */
function queryFields(url: URL): Fields {
  const fields: Fields = {}
  // The set visits a repeated name once: `?a=1&a=2&b=3` gives `a` as the list of '1' and '2', and
  // `b` as '3'.
  for (const name of new Set(url.searchParams.keys())) {
    const values = url.searchParams.getAll(name)
    fields[name] = values.length > 1 ? values : values[0]
  }
  return fields
}
