import { set, type UseStore } from 'idb-keyval'

export interface ChosenPicture {
  /** An address of this run that shows the picture. */
  path: string
  /** The name of its copies, which are JPEGs whatever was chosen. */
  name: string
}

/** Addresses survive the way through queries and JSON, files don't: the files wait here. */
const files = new Map<string, File>()
const chosen = new Map<string, ChosenPicture>()

export function pictureFile(path: string): File | undefined {
  return files.get(path)
}

/** The same file chosen again is the same picture, so that lists can tell that they already hold it. */
export function keepChosenFile(file: File, takenNames: string[] = []): ChosenPicture {
  const identity = [file.name, file.size, file.lastModified].join('|')
  const known = chosen.get(identity)
  if (known && files.has(known.path)) return known
  const name = `${file.name.replace(/\.[^.]*$/, '')}.jpg`
  const picture = keepFile(file, unusedName(name, [...takenNames, ...[...files.values()].map(({ name }) => name)]))
  chosen.set(identity, picture)
  return picture
}

export function keepFile(content: Blob, name: string): ChosenPicture {
  const file = new File([content], name, { type: content.type })
  const path = URL.createObjectURL(file)
  files.set(path, file)
  return { path, name }
}

/** Brings a picture, or another file, of a server onto this device, to send it on. */
export async function fetchPicture(url: string, name: string): Promise<ChosenPicture> {
  const response = await fetch(url)
  if (!response.ok) throw new Error(`No picture at ${url}`)
  return keepFile(await response.blob(), name)
}

export function addressesIn(text: string): string[] {
  return text.match(/blob:[^"\\]+/g) ?? []
}

/** What it takes to read a text again in another run of the client: the pictures that it names by their addresses. */
export function filesNamedIn(text: string): Record<string, File> {
  return Object.fromEntries(addressesIn(text).flatMap((path) => files.has(path) ? [[path, files.get(path)!]] : []))
}

/** A file as it lies in the browser's database: whole, or taken apart. */
export type StoredFile = File | { name: string, content: ArrayBuffer, type: string }

const contents = new WeakMap<File, Promise<StoredFile>>()

/** Safari stores no file from a private window, but what is in it. */
export async function storeWithFiles(
  key: string, record: { files: Record<string, StoredFile> }, store: UseStore,
): Promise<void> {
  try {
    await set(key, record, store)
  } catch {
    const apart = Object.entries(record.files).map(async ([path, file]) => [path, await takeApart(file)] as const)
    await set(key, { ...record, files: Object.fromEntries(await Promise.all(apart)) }, store)
  }
}

/** Each is read once, so that what is stored later stays the later one. */
function takeApart(file: StoredFile): Promise<StoredFile> | StoredFile {
  if (!(file instanceof File)) return file
  const { name, type } = file
  const apart = contents.get(file) ?? file.arrayBuffer().then((content) => ({ name, content, type }))
  contents.set(file, apart)
  return apart
}

/** The text with the addresses that its pictures have in this run. */
export function withFiles(text: string, named: Record<string, StoredFile>): string {
  return Object.entries(named).reduce((texts, [path, file]) => {
    const content = file instanceof File ? file : new Blob([file.content], { type: file.type })
    return texts.replaceAll(path, keepFile(content, file.name).path)
  }, text)
}

/** Frees the memory of a picture that no list holds any more. */
export function releasePicture(path: string): void {
  if (files.delete(path)) URL.revokeObjectURL(path)
}

/** Phones call every photo "image.jpg", but the server tells the pictures of a record apart by their names. */
export function unusedName(name: string, takenNames: string[]): string {
  const [, stem = '', ending = ''] = /^(.*?)(\.[^.]*)?$/.exec(name) ?? []
  const names = new Set(takenNames)
  let unused = name
  for (let count = 2; names.has(unused); count += 1) unused = `${stem}-${count}${ending}`
  return unused
}
