// Serves the built browser app. The app has its own router, so an address that is no file gets the
// app's page. Built files carry a hash in their names and may be kept for ever; the page may not.

import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { pipeline } from 'node:stream'

const TYPES = new Map([
  ['.html', 'text/html; charset=utf-8'],
  ['.js', 'text/javascript; charset=utf-8'],
  ['.css', 'text/css; charset=utf-8'],
  ['.json', 'application/json; charset=utf-8'],
  ['.wasm', 'application/wasm'],
  ['.png', 'image/png'],
  ['.jpg', 'image/jpeg'],
  ['.svg', 'image/svg+xml'],
  ['.ico', 'image/x-icon'],
  ['.ttf', 'font/ttf'],
  ['.woff2', 'font/woff2'],
])

/**
 * What the app's pages may load, so that a text slipped into one can't run as code or send data away:
 * only what comes from here, with SQLite's WebAssembly, the styles that React Native's browser half
 * writes into the page, and files that the page itself holds. Nobody may frame them.
 */
const CONTENT_POLICY = [
  "default-src 'self' blob: data:",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
  "frame-ancestors 'none'",
].join('; ')

/** As in `entry-….js`, `font.….ttf` and `picture.…@2x.png`. */
const HASH_IN_NAME = /[.-][0-9a-f]{32}[.@]/

interface FoundFile {
  path: string
  size: number
}

export async function answerPage(
  appFolder: string | undefined,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  request.resume()
  if (request.method !== 'GET' && request.method !== 'HEAD') {
    response.writeHead(405, { allow: 'GET, HEAD' }).end()
    return
  }

  const file = appFolder === undefined ? null : await findFile(appFolder, request.url ?? '/')
  if (file === null) {
    response
      .writeHead(404, { 'content-type': 'text/plain; charset=utf-8' })
      .end('Нет такой страницы')
    return
  }

  response.writeHead(200, {
    'content-type': TYPES.get(extname(file.path)) ?? 'application/octet-stream',
    'content-length': file.size,
    'cache-control': HASH_IN_NAME.test(file.path)
      ? 'public, max-age=31536000, immutable'
      : 'no-cache',
    'content-security-policy': CONTENT_POLICY,
    'x-content-type-options': 'nosniff',
  })
  if (request.method === 'HEAD') response.end()
  else pipeline(createReadStream(file.path), response, () => {}) // a reader who left is no trouble
}

/** The file behind an address, or the app's page; null for a missing file, such as an old script. */
async function findFile(appFolder: string, url: string): Promise<FoundFile | null> {
  const path = pathInside(url)
  if (path === null) return null

  return (
    (await fileAt(join(appFolder, path))) ??
    (extname(path) === '' ? fileAt(join(appFolder, 'index.html')) : null)
  )
}

/** The address as a path that can't climb out of the folder it is joined to. */
function pathInside(url: string): string | null {
  try {
    const path = decodeURIComponent(url.split('?', 1)[0]!)
    return path.includes('\0') ? null : normalize(`/${path}`)
  } catch {
    return null
  }
}

async function fileAt(path: string): Promise<FoundFile | null> {
  const found = await stat(path).catch(() => null)
  return found?.isFile() ? { path, size: found.size } : null
}
