import { readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, resolve, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

const contentTypes: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

const compressible = /^(text|application|image\/svg)/
const brotli = promisify(brotliCompress)
const zip = promisify(gzip)

/** Compressed files by content; shared, because tests make one service after the other. */
const packed = new Map<string, Promise<Buffer>>()

/** Serves the built front ends of one folder, compressed once and kept in memory. */
export function createStaticFiles(folder: string) {
  const root = resolve(folder)

  async function find(pathname: string) {
    const file = resolve(root, `.${pathname}`)
    if (file !== root && !file.startsWith(root + sep)) return undefined
    const info = await stat(file).catch(() => undefined)
    return info && { file, info }
  }

  function pack(key: string, encoding: 'br' | 'gzip', data: Buffer): Promise<Buffer> {
    let result = packed.get(key)
    if (!result) {
      result = encoding === 'br'
        ? brotli(data, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } })
        : zip(data)
      packed.set(key, result)
    }
    return result
  }

  /** False when there is no such file. */
  return async function serve(req: IncomingMessage, res: ServerResponse, pathname: string): Promise<boolean> {
    let found = await find(pathname)
    if (found?.info.isDirectory()) {
      if (!pathname.endsWith('/')) {
        // The slashes at the start are cut to one, so that the address cannot name another host.
        res.writeHead(302, { Location: encodeURI(`${pathname.replace(/^\/+/, '/')}/`) }).end()
        return true
      }
      found = await find(`${pathname}index.html`)
    }
    if (!found?.info.isFile()) return false

    const { file, info } = found
    const type = contentTypes[extname(file).toLowerCase()] ?? 'application/octet-stream'
    const tag = `"${info.size.toString(36)}-${Math.trunc(info.mtimeMs).toString(36)}"`
    res.setHeader('Content-Type', type)
    // Web views of host apps are no frames.
    if (type.startsWith('text/html')) res.setHeader('Content-Security-Policy', "frame-ancestors 'self'")
    res.setHeader('ETag', tag)
    res.setHeader('Vary', 'Accept-Encoding')
    // The bundler puts a hash of the content into the names under assets.
    res.setHeader('Cache-Control', pathname.includes('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache')
    if (req.headers['if-none-match'] === tag) {
      res.writeHead(304).end()
      return true
    }

    let data: Buffer = await readFile(file)
    const accepted = String(req.headers['accept-encoding'] ?? '')
    const encoding = /\bbr\b/.test(accepted) ? 'br' : /\bgzip\b/.test(accepted) ? 'gzip' : undefined
    if (encoding && data.length > 1000 && compressible.test(type)) {
      data = await pack(`${encoding} ${tag} ${file}`, encoding, data)
      res.setHeader('Content-Encoding', encoding)
    }
    res.setHeader('Content-Length', data.length)
    res.writeHead(200).end(req.method === 'HEAD' ? undefined : data)
    return true
  }
}
