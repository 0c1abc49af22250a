/*
 * Splits a form body into text fields and uploaded files. The parser walks from boundary to
 * boundary and hands the bytes between each two to `addPart`, which fills the form they share.
 */
import type { UploadedFile } from './operations/define'

export interface Form {
  fields: Record<string, string>
  files: UploadedFile[]
}

/** Reads a `multipart/form-data` body; undefined when it is not one. */
export function parseMultipart(contentType: string, body: Buffer): Form | undefined {
  const match = /^multipart\/form-data;.*boundary=(?:"([^"]+)"|([^;]+))/i.exec(contentType)
  if (!match) return undefined
  // The line break belongs to the boundary, so it does not end up at the end of a part's data.
  const boundary = Buffer.from(`\r\n--${(match[1] ?? match[2]).trim()}`)
  const form: Form = { fields: {}, files: [] }
  // The first boundary has no line break before it.
  const data = Buffer.concat([Buffer.from('\r\n'), body])
  let start = data.indexOf(boundary)
  while (start >= 0) {
    const end = data.indexOf(boundary, start + boundary.length)
    if (end < 0) break
    // The 2 skips the line break after the boundary. The end of this part is then the start of the
    // next; after the closing boundary no other follows and the loop ends.
    addPart(form, data.subarray(start + boundary.length + 2, end))
    start = end
  }
  return form
}

function addPart(form: Form, part: Buffer): void {
  const headerEnd = part.indexOf('\r\n\r\n')
  if (headerEnd < 0) return
  const header = part.subarray(0, headerEnd).toString('utf8')
  const data = part.subarray(headerEnd + 4)
  // The character before `name` keeps this from matching inside `filename=`.
  const field = /[; ]name="([^"]*)"/i.exec(header)?.[1] ?? ''
  const name = /filename="([^"]*)"/i.exec(header)?.[1]
  // Even an empty file name makes the part a file.
  if (name === undefined) form.fields[field] = data.toString('utf8')
  else {
    const type = /^content-type:\s*(\S+)/im.exec(header)?.[1] ?? 'application/octet-stream'
    // Copied, since `subarray` only gives a view of the whole body.
    form.files.push({ field, name, type, data: Buffer.from(data) })
  }
}
