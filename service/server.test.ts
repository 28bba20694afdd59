import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { type RunningService, startService } from './server.ts'

const SCRIPT = 'entry-0123456789abcdef0123456789abcdef.js'
const PICTURE = 'tools.0123456789abcdef0123456789abcdef@2x.png'

let folder: string
let service: RunningService

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'service-'))
  const appFolder = join(folder, 'app')
  await mkdir(appFolder)
  await writeFile(join(appFolder, 'index.html'), 'page')
  await writeFile(join(appFolder, SCRIPT), 'script')
  await writeFile(join(appFolder, PICTURE), 'picture')
  await writeFile(join(folder, 'secret.txt'), 'secret')
  service = await startService({ port: 0, dataDir: join(folder, 'data'), appFolder })
})

afterAll(async () => {
  await service.close()
  await rm(folder, { recursive: true })
})

/** Sends the path as it stands; `fetch` would tidy it first. */
function statusAndBody(path: string, method = 'GET'): Promise<[number | undefined, string]> {
  return new Promise((resolve, reject) => {
    request(service.url, { path, method }, async (response) => {
      let body = ''
      for await (const part of response) body += part
      resolve([response.statusCode, body])
    })
      .on('error', reject)
      .end()
  })
}

describe('the address of the service', () => {
  it.each([
    ['opens the app', '/', 200, 'page'],
    ["opens the app at an address of the app's router", '/projects/1?tab=plan', 200, 'page'],
    ['sends a built file', `/${SCRIPT}`, 200, 'script'],
    ['does not pass the page off as a missing file', '/old.js', 404, 'Нет такой страницы'],
    ['keeps to its folder', '/../secret.txt', 404, 'Нет такой страницы'],
    [
      'keeps to its folder when the dots are encoded',
      '/%2e%2e/secret.txt',
      404,
      'Нет такой страницы',
    ],
    ['refuses an address that is no text', '/%ff', 404, 'Нет такой страницы'],
  ])('%s', async (_, path, status, body) => {
    expect(await statusAndBody(path)).toEqual([status, body])
  })

  it('keeps built files for ever and asks for the page each time', async () => {
    const caching = (path: string) =>
      fetch(`${service.url}/${path}`).then(({ headers }) => headers.get('cache-control'))
    expect(await caching('')).toBe('no-cache')
    expect(await caching(SCRIPT)).toContain('immutable')
    expect(await caching(PICTURE)).toContain('immutable')
  })

  it('lets no other page frame the app, and no code into it but its own', async () => {
    const { headers } = await fetch(service.url)
    const policy = headers.get('content-security-policy')?.split('; ')
    expect(policy).toContain("frame-ancestors 'none'")
    expect(policy).toContain("script-src 'self' 'wasm-unsafe-eval'")
  })

  it('answers an unknown address of the API as a record, not as a page', async () => {
    const answer = await fetch(`${service.url}/api/nothing`)
    expect(answer.status).toBe(404)
    expect(await answer.json()).toMatchObject({ error: 'not_found' })
  })

  it('says when its port is taken', async () => {
    const port = Number(new URL(service.url).port)
    await expect(startService({ port, dataDir: folder })).rejects.toThrow('EADDRINUSE')
  })
})
