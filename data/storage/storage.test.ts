/*
 * Checks the files of a brigade, the bundles that BrigadeStores hands out, and the photos fetched
 * from the service. The first two groups work on a node device made anew for each test; a second
 * BrigadeStores on the same device stands for a restart and sees only what was really stored.
 * Where a wipe overlaps other work, the earlier promise is kept and awaited later, so the order of
 * the awaits is part of the test. The photo group ends its downloads by hand and moves a
 * FakeClock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { FakeClock, settle } from '../testing/fake-clock.ts'
import { createNodeDevice, type NodeDevice } from '../testing/node-device.ts'
import { idOf, PROJECT_ID, putPhoto, putProject } from '../testing/records.ts'
import { BrigadeStores } from './bundles.ts'
import { PhotoDownloadError, type PhotoDownloads, statusFromMessage } from './downloads.ts'
import { FolderFiles, PHOTO_EXTENSIONS } from './files.ts'
import { photoSource, RemotePhotos } from './remote-photos.ts'

let device: NodeDevice
beforeEach(() => {
  device = createNodeDevice()
})
afterEach(() => device.dispose())

describe('files of a brigade', () => {
  // The second row is a type outside the table: it gets the first extension, jpg, while the
  // payload keeps the type it was asked for.
  it.each([
    ['image/heic', 'heic'],
    ['image/gif', 'jpg'],
  ])('%s lies under the extension %s and is found by its id', async (mimeType, extension) => {
    const folder = device.folders.open('documents', ['photos', 'b'])
    const files = new FolderFiles(folder, PHOTO_EXTENSIONS)
    // The text "12345" is five bytes long, and `save` answers with the size of the copy.
    expect(await files.save('p', { ...(await device.pick('12345')), mimeType })).toBe(5)
    expect(await folder.names()).toEqual([`p.${extension}`])
    expect(await files.displayUri('p')).toMatch(new RegExp(`/p\\.${extension}$`))
    expect(await files.payload('p', mimeType)).toMatchObject({ contentType: mimeType })
    await files.remove('p')
    expect(await files.displayUri('p')).toBeNull()
  })
})

describe('the storage of a brigade', () => {
  it('is one object until it is wiped, and then starts empty', async () => {
    const stores = new BrigadeStores(device)
    const bundle = stores.of('b-1')
    expect(stores.of('b-1')).toBe(bundle)
    // The bundle is handed out at once; its database is written to only after `ready`.
    await bundle.ready
    putProject(bundle.db)
    await bundle.files.save('p', await device.pick('jpeg'))
    await bundle.voiceFiles.save('v', await device.pick('mp4'))

    // Not awaited yet: the next two lines have to run while the wipe is still under way.
    const wiped = stores.drop('b-1')
    const next = stores.of('b-1') // opened before the wipe has ended
    putProject(bundle.db, idOf(2)) // a late edit of a screen that is still open
    await wiped
    await next.ready
    // Neither the project and files stored before the wipe nor the late edit of the old bundle may
    // show up in the new one.
    expect(next).not.toBe(bundle)
    expect(next.db.projects()).toEqual([])
    expect(await next.files.displayUri('p')).toBeNull()
    expect(await next.voiceFiles.displayUri('v')).toBeNull()
  })

  it('wipes all it can when one step fails, and opens only when all is gone', async () => {
    const stores = new BrigadeStores(device)
    const { db, files } = stores.of('b')
    // Only this one database object fails to clear. `drop` must still wipe the photos and must
    // resolve, leaving the failure to be told by `whyClosed`.
    vi.spyOn(db, 'clear').mockRejectedValue(new Error('busy'))
    await files.save('p', await device.pick('jpeg'))
    await stores.drop('b')
    expect(await files.displayUri('p')).toBeNull()
    expect(await stores.whyClosed('b')).toMatch('прежние данные ещё не удалены')

    // The spy is still in place, so this second wipe has to succeed without the first object's
    // `clear` ever working.
    await stores.drop('b')
    expect(await stores.whyClosed('b')).toBeNull()
  })

  it('takes no photo that was still being copied when it was wiped', async () => {
    const stores = new BrigadeStores(device)
    const { files } = stores.of('b')
    // The promise is kept, not awaited, so that the copy overlaps the wipe. `save` looks at its
    // cleared flag after copying, deletes the file it has just written and rejects with
    // BRIGADE_GONE.
    const saved = files.save('p', await device.pick('jpeg'))
    await stores.drop('b')
    await expect(saved).rejects.toThrow('Вы больше не в этой бригаде.')
    expect(await stores.of('b').files.displayUri('p')).toBeNull()
  })

  it('takes no id that leads to other files', async () => {
    const stores = new BrigadeStores(device)
    // Besides ids with path steps in them, the list holds a Cyrillic letter that is not the Latin
    // "b". `of` throws for each, while `whyClosed` answers with a text and `drop` resolves.
    for (const id of ['../b', 'a/b', '', 'б']) {
      expect(() => stores.of(id)).toThrow()
      expect(await stores.whyClosed(id)).toMatch('Не удалось открыть')
      await stores.drop(id)
    }
  })

  it('tells why it cannot be opened, opens later, and can be wiped all the same', async () => {
    const stores = new BrigadeStores(device)
    // The text of this error must reach the user: `whyClosed` puts it after its own words.
    const open = vi.spyOn(device.sql, 'open').mockRejectedValue(new Error('файл занят'))
    expect(await stores.whyClosed('b')).toBe('Не удалось открыть данные на телефоне: файл занят')
    open.mockRestore()
    // A failed opening is not final: the same BrigadeStores tries again once the real `open` is
    // back.
    await stores.reopen('b')
    expect(await stores.whyClosed('b')).toBeNull()

    open.mockRejectedValue(new Error('malformed'))
    await stores.drop('b')
    open.mockRestore()
    expect(await stores.whyClosed('b')).toBeNull()
  })

  it('deletes downloaded photos whose records are gone', async () => {
    const { db, ready } = new BrigadeStores(device).of('b')
    await ready
    putPhoto(db, 2)
    // The second BrigadeStores below reads from the device, so the record has to be stored first;
    // otherwise photo 2 would count as gone too.
    await db.flush()
    const folder = device.folders.open('cache', ['photo-cache', 'b'])
    // Cutting the last extension turns both "ID.jpg" and "ID.part" into the id, so an unfinished
    // download of photo 3 goes along with its finished file.
    for (const name of [`${idOf(2)}.jpg`, `${idOf(3)}.jpg`, `${idOf(3)}.part`]) {
      await folder.copyIn(name, await device.pick('jpeg'))
    }
    await new BrigadeStores(device).of('b').ready
    // Polls, because the files may still be going away when `ready` has resolved.
    await vi.waitFor(async () => expect(await folder.names()).toEqual([`${idOf(2)}.jpg`]))
  })

  it('finds the file of a photo whose record has lost its mark', async () => {
    const { db, files, ready } = new BrigadeStores(device).of('b')
    await ready
    putPhoto(db, 2)
    // The record now says that the phone has no file, while the next line puts one into the
    // folder. Reopening has to notice the file, or the photo would never be among the pending
    // uploads.
    db.patchPhoto(idOf(2), { hasLocalFile: false })
    await files.save(idOf(2), await device.pick('jpeg'))
    await db.flush()
    const later = new BrigadeStores(device).of('b')
    await vi.waitFor(() => expect(later.db.pendingUploads()).toHaveLength(1))
  })

  it('is that of the chosen brigade for the screens', async () => {
    const stores = new BrigadeStores(device)
    expect(stores.active()).toBeNull()
    stores.setActive('b')
    // Choosing a brigade makes no second bundle: screens and other callers share one object.
    expect(stores.active()).toBe(stores.of('b'))
    expect(stores.of('b').db.get(PROJECT_ID)).toBeUndefined()
  })
})

describe('photos of other phones', () => {
  const request = () => ({ uri: 'https://service.example', headers: {} })

  /** Downloads that end when the test says so. */
  function withDownloads() {
    // Holds the two ends of each running download by photo id; its keys also show the order in
    // which downloads began.
    const started = new Map<
      string,
      { resolve: (uri: string) => void; reject: (e: Error) => void }
    >()
    const cached = new Map<string, string>()
    const downloads: PhotoDownloads = {
      cached: async (id) => cached.get(id) ?? null,
      // A finished download does not enter `cached` here, so this group judges by the states in
      // RemotePhotos and not by files left behind.
      download: (id) =>
        new Promise((resolve, reject) => {
          started.set(id, { resolve, reject })
        }),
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
    for (const id of ['a', 'b', 'c', 'd', 'e', 'here']) photos.request(id, request, 'image/jpeg')
    await settle()
    expect([...started.keys()]).toEqual(['a', 'b', 'c'])
    expect(photos.get('here')).toEqual({ state: 'ready', uri: 'file:///here.jpg' })

    // The freed slot passes straight to the first in line, "d"; "e" goes on waiting.
    started.get('b')?.resolve('file:///b.jpg')
    await settle()
    expect([...started.keys()]).toEqual(['a', 'b', 'c', 'd'])
    expect(photos.get('b')).toEqual({ state: 'ready', uri: 'file:///b.jpg' })
  })

  it('are asked for again half a minute after a failure, but never when refused', async () => {
    const { started, clock, photos } = withDownloads()
    const ask = async (id: string) => {
      started.delete(id)
      photos.request(id, request, 'image/jpeg')
      await settle()
      return started.has(id)
    }
    await ask('lost')
    await ask('gone')
    // A null status is not among 403, 404 and 410, so "lost" becomes `failed` and may be retried,
    // while "gone" becomes `missing` for good.
    started.get('lost')?.reject(new PhotoDownloadError(null))
    started.get('gone')?.reject(new PhotoDownloadError(404))
    await settle()
    await clock.pass(29_999)
    expect([await ask('lost'), await ask('gone')]).toEqual([false, false])
    // Now exactly 30,000 ms have passed since the failure, and the limit itself counts as rested.
    await clock.pass(1)
    expect([await ask('lost'), await ask('gone')]).toEqual([true, false])
  })

  it('do not come back after they were forgotten or wiped', async () => {
    const { started, photos } = withDownloads()
    photos.request('a', request, 'image/jpeg')
    photos.request('b', request, 'image/jpeg')
    await settle()
    // The entry of "a" is dropped while its download runs. When that ends, the map no longer holds
    // the `loading` object of that run, so the result is not written.
    await photos.forget('a')
    started.get('a')?.resolve('file:///a.jpg')
    await photos.clear()
    started.get('b')?.resolve('file:///b.jpg')
    await settle()
    expect([photos.get('a'), photos.get('b')]).toEqual([undefined, undefined])
  })

  // Case does not matter to the pattern, and text without a status after "status" or "HTTP" gives
  // null.
  it.each([
    ['request failed with status code: 404', 404],
    ['Unexpected response, HTTP 410.', 410],
    ['http 4041', null],
    ['connection reset', null],
  ])('the message "%s" names the status %s', (message, status) => {
    expect(statusFromMessage(message)).toBe(status)
  })

  // An undefined address wins over all else, even when the service has the photo. A refused photo
  // looks the same as one the service never had.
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
