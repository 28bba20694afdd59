/*
 * Drives RemotePhotos over hand-made downloads that stay open until a test resolves or rejects
 * them, with a FakeClock for the time. The tests request photos, let the started promises run with
 * settle, and then read the state by id. The tables at the end need none of this: they call
 * statusFromMessage and photoSource directly.
 */
import { describe, expect, it } from 'vitest'
import { FakeClock, settle } from '../testing/fake-clock.ts'
import { PhotoDownloadError, type PhotoDownloads, statusFromMessage } from './downloads.ts'
import { photoSource, RemotePhotos } from './remote-photos.ts'

describe('photos of other phones', () => {
  const request = () => ({ uri: 'https://service.example', headers: {} })

  /** Downloads that end when the test says so. */
  function withDownloads() {
    const started = new Map<
      string,
      { resolve: (uri: string) => void; reject: (e: Error) => void }
    >()
    const cached = new Map<string, string>()
    const downloads: PhotoDownloads = {
      cached: async (id) => cached.get(id) ?? null,
      download: async (id) => {
        const uri = await new Promise<string>((resolve, reject) => {
          started.set(id, { resolve, reject })
        })
        // Runs only after the test has resolved the download, so a late one fills the map even
        // after a wipe, and RemotePhotos has to remove it again.
        cached.set(id, uri)
        return uri
      },
      remove: async (id) => void cached.delete(id),
      prune: async () => {},
      clear: async () => cached.clear(),
    }
    const clock = new FakeClock()
    return { started, cached, clock, photos: new RemotePhotos(downloads, clock) }
  }

  it('come three at a time, and at once when they are here already', async () => {
    const { started, cached, photos } = withDownloads()
    cached.set('here', 'file:///here.jpg')
    // The cache is asked before a slot is taken, so "here" is ready although three downloads are
    // running and two wait ahead of it.
    for (const id of ['a', 'b', 'c', 'd', 'e', 'here']) photos.request(id, request, 'image/jpeg')
    await settle()
    expect([...started.keys()]).toEqual(['a', 'b', 'c'])
    expect(photos.get('here')).toEqual({ state: 'ready', uri: 'file:///here.jpg' })

    started.get('b')?.resolve('file:///b.jpg')
    await settle()
    expect([...started.keys()]).toEqual(['a', 'b', 'c', 'd'])
    expect(photos.get('b')).toEqual({ state: 'ready', uri: 'file:///b.jpg' })
  })

  it('are asked for again half a minute after a failure, but never when refused', async () => {
    const { started, clock, photos } = withDownloads()
    const ask = async (id: string) => {
      // Without this, the entry of an earlier download would make `has` true even when no new one
      // started.
      started.delete(id)
      photos.request(id, request, 'image/jpeg')
      await settle()
      return started.has(id)
    }
    await ask('lost')
    await ask('gone')
    started.get('lost')?.reject(new PhotoDownloadError(null))
    started.get('gone')?.reject(new PhotoDownloadError(404))
    await settle()
    await clock.pass(29_999)
    // 29,999 ms is one short of RETRY_AFTER_MS. A refused request leaves the noted failure time
    // alone, so asking early does not prolong the rest.
    expect([await ask('lost'), await ask('gone')]).toEqual([false, false])
    await clock.pass(1)
    expect([await ask('lost'), await ask('gone')]).toEqual([true, false])
  })

  it('do not come back after they were forgotten or wiped', async () => {
    const { started, cached, photos } = withDownloads()
    photos.request('a', request, 'image/jpeg')
    photos.request('b', request, 'image/jpeg')
    await settle()
    await photos.forget('a')
    started.get('a')?.resolve('file:///a.jpg')
    // Nothing is awaited since "a" was resolved, so the epoch rises before that download goes on.
    // Both runs then find their epoch outdated and remove what they brought.
    await photos.clear()
    started.get('b')?.resolve('file:///b.jpg')
    await settle()
    expect([photos.get('a'), photos.get('b')]).toEqual([undefined, undefined])
    expect([...cached.keys()]).toEqual([])
  })

  // "http 4041" gives null because the pattern wants a word boundary right after three digits.
  it.each([
    ['request failed with status code: 404', 404],
    ['Unexpected response, HTTP 410.', 410],
    ['http 4041', null],
    ['connection reset', null],
  ])('the message "%s" names the status %s', (message, status) => {
    expect(statusFromMessage(message)).toBe(status)
  })

  it.each([
    ['is looked for', undefined, true, undefined, 'loading'],
    ['is on another phone', null, false, undefined, 'elsewhere'],
    ['is being fetched', null, true, { state: 'loading' }, 'loading'],
    ['is refused', null, true, { state: 'missing' }, 'elsewhere'],
    ['cannot be reached', null, true, { state: 'failed', at: 0 }, 'offline'],
  ] as const)('a photo that %s', (_, localUri, onService, remote, kind) => {
    expect(photoSource(localUri, onService, remote)).toEqual({ kind })
  })
})
