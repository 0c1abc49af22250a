declare global {
  /** The index page has it: fetches a script into the browser's cache. */
  function fetchOnce(address: string): Promise<void>
}

/** Those of the page itself have arrived before this script. */
const styles = new Map<string, Promise<unknown>>([...document.querySelectorAll('link')].map(({ href }) => [href, Promise.resolve()]))

/**
 * The build calls this before each import: all files that a screen is made of are fetched at once, and not one after the
 * other as each is read. Whatever has failed is asked for again the next time, and told like the bundler's own failures.
 */
export async function fetchParts<T>(load: () => Promise<T>, files: string[] = [], importer: string = document.baseURI): Promise<T> {
  try {
    await Promise.all(files.map((file) => {
      const { href } = new URL(file, importer)
      return href.endsWith('.css') ? linkStyle(href) : fetchOnce(href)
    }))
    return await load()
  } catch (error) {
    window.dispatchEvent(Object.assign(new Event('vite:preloadError'), { payload: error }))
    throw error
  }
}

function linkStyle(href: string): Promise<unknown> {
  const known = styles.get(href)
  if (known) return known
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href, crossOrigin: '' })
  const arrival = new Promise((resolve, reject) => Object.assign(link, { onload: resolve, onerror: reject }))
  styles.set(href, arrival)
  document.head.append(link)
  return arrival.catch((error: unknown) => {
    styles.delete(href)
    link.remove()
    throw error
  })
}
