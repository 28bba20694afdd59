import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createNodeDevice, type NodeDevice } from '../testing/node-device.ts'
import { idOf, PROJECT_ID, putPhoto, putProject } from '../testing/records.ts'
import { BrigadeStores } from './bundles.ts'

let device: NodeDevice
beforeEach(() => {
  device = createNodeDevice()
})
afterEach(() => device.dispose())

describe('the storage of a brigade', () => {
  it('is one object until it is wiped, and then starts empty', async () => {
    const stores = new BrigadeStores(device)
    const bundle = stores.of('b-1')
    expect(stores.of('b-1')).toBe(bundle)
    await bundle.ready
    putProject(bundle.db)
    await bundle.files.save('p', await device.pick('jpeg'))
    await bundle.voiceFiles.save('v', await device.pick('mp4'))

    const wiped = stores.drop('b-1')
    const next = stores.of('b-1') // opened before the wipe has ended
    putProject(bundle.db, idOf(2)) // a late edit of a screen that is still open
    await wiped
    await next.ready
    expect(next).not.toBe(bundle)
    expect(next.db.projects()).toEqual([])
    expect(await next.files.displayUri('p')).toBeNull()
    expect(await next.voiceFiles.displayUri('v')).toBeNull()
  })

  it('wipes all it can when one step fails, and opens only when all is gone', async () => {
    const stores = new BrigadeStores(device)
    const { db, files } = stores.of('b')
    vi.spyOn(db, 'clear').mockRejectedValue(new Error('busy'))
    await files.save('p', await device.pick('jpeg'))
    await stores.drop('b')
    expect(await files.displayUri('p')).toBeNull()
    expect(await stores.whyClosed('b')).toMatch('прежние данные ещё не удалены')

    await stores.drop('b')
    expect(await stores.whyClosed('b')).toBeNull()
  })

  it('stays closed while nobody can tell whether it is still to be deleted', async () => {
    const remove = vi.spyOn(device.sql, 'remove').mockRejectedValue(new Error('busy'))
    await new BrigadeStores(device).drop('b')
    remove.mockRestore()

    const stores = new BrigadeStores(device) // the next start
    device.secureStore.isBroken = true
    await stores.finishWipes()
    expect(await stores.whyClosed('b')).toMatch('the key store is locked')

    device.secureStore.isBroken = false
    await stores.finishWipes()
    expect(await stores.whyClosed('b')).toBeNull()
  })

  it('takes no photo that was still being copied when it was wiped', async () => {
    const stores = new BrigadeStores(device)
    const { files } = stores.of('b')
    const saved = files.save('p', await device.pick('jpeg'))
    const refusal = expect(saved).rejects.toThrow('Вы больше не в этой бригаде.')
    await stores.drop('b')
    await refusal
    expect(await stores.of('b').files.displayUri('p')).toBeNull()
  })

  it('takes no id that leads to other files', async () => {
    const stores = new BrigadeStores(device)
    for (const id of ['../b', 'a/b', '', 'б']) {
      expect(() => stores.of(id)).toThrow()
      expect(await stores.whyClosed(id)).toMatch('Не удалось открыть')
      await stores.drop(id)
    }
  })

  it('tells why it cannot be opened, opens later, and can be wiped all the same', async () => {
    const stores = new BrigadeStores(device)
    const open = vi.spyOn(device.sql, 'open').mockRejectedValue(new Error('файл занят'))
    expect(await stores.whyClosed('b')).toBe('Не удалось открыть данные на телефоне: файл занят')
    open.mockRestore()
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
    await db.flush()
    const folder = device.folders.open('cache', ['photo-cache', 'b'])
    for (const name of [`${idOf(2)}.jpg`, `${idOf(3)}.jpg`, `${idOf(3)}.part`]) {
      await folder.copyIn(name, await device.pick('jpeg'))
    }
    await new BrigadeStores(device).of('b').ready
    await vi.waitFor(async () => expect(await folder.names()).toEqual([`${idOf(2)}.jpg`]))
  })

  it('finds the file of a photo whose record has lost its mark', async () => {
    const { db, files, ready } = new BrigadeStores(device).of('b')
    await ready
    putPhoto(db, 2)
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
    expect(stores.active()).toBe(stores.of('b'))
    expect(stores.of('b').db.get(PROJECT_ID)).toBeUndefined()
  })
})
