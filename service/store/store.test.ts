import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { Store } from './store.ts'

let folder: string
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'store-'))
})
afterAll(() => rm(folder, { recursive: true }))

/** Stores one user after another and names each that is stored, until it is killed. */
const WRITER = `
  import { Store } from ${JSON.stringify(join(import.meta.dirname, 'store.ts'))}
  const store = new Store(process.argv[1])
  for (let n = 1; ; n++) {
    store.atOnce(() => {
      store.put('user', { id: String(n), phone: 'first half', name: null })
      store.put('user', { id: String(n), phone: 'whole', name: null })
    })
    process.stdout.write(n + '\\n')
  }
`

describe('the store', () => {
  it('keeps all that was answered when the process is killed', async () => {
    const writer = spawn(process.execPath, ['--input-type=module', '-e', WRITER, folder], {
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    let printed = await firstText(writer.stdout)
    writer.stdout.on('data', (text) => {
      printed += text
    })
    writer.kill('SIGKILL')
    await once(writer, 'close')

    const store = new Store(folder)
    const users = store.all('user')
    store.close()
    const answered = printed.split('\n').length - 1
    expect(answered).toBeGreaterThan(0)
    expect(users.length).toBeGreaterThanOrEqual(answered)
    expect(users.every(({ phone }) => phone === 'whole')).toBe(true)
  })

  it('takes back all of a piece of work that fails', () => {
    const store = new Store(folder)
    const before = store.all('user').length
    const work = () => {
      store.put('user', { id: 'new', phone: '', name: null })
      throw new Error('no')
    }
    expect(() => store.atOnce(work)).toThrow('no')
    expect(store.all('user')).toHaveLength(before)
    store.close()
  })
})

async function firstText(output: Readable): Promise<string> {
  const [text] = await once(output.setEncoding('utf8'), 'data')
  return text
}
