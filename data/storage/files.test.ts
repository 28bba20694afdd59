/*
 * Takes one picked file through its life in FolderFiles: saved under an id, listed in the folder,
 * found, offered for upload and removed, on a device created before each case and disposed of
 * after it.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { createNodeDevice, type NodeDevice } from '../testing/node-device.ts'
import { FolderFiles, PHOTO_EXTENSIONS } from './files.ts'

let device: NodeDevice
beforeEach(() => {
  device = createNodeDevice()
})
afterEach(() => device.dispose())

describe('files of a brigade', () => {
  // GIF has no entry in PHOTO_EXTENSIONS, so fileName falls back on the first one, jpg.
  it.each([
    ['image/heic', 'heic'],
    ['image/gif', 'jpg'],
  ])('%s lies under the extension %s and is found by its id', async (mimeType, extension) => {
    const folder = device.folders.open('documents', ['photos', 'b'])
    const files = new FolderFiles(folder, PHOTO_EXTENSIONS)
    expect(await files.save('p', { ...(await device.pick('12345')), mimeType })).toBe(5)
    expect(await folder.names()).toEqual([`p.${extension}`])
    expect(await files.displayUri('p')).toMatch(new RegExp(`/p\\.${extension}$`))
    expect(await files.payload('p', mimeType)).toMatchObject({ contentType: mimeType })
    await files.remove('p')
    expect(await files.displayUri('p')).toBeNull()
  })
})
