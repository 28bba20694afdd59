// What the folders of every platform must do. Downloads need the echo server (echo-server.ts).

import type { Folder, Folders, PickedFile } from '../ports.ts'
import { expectFailure, expectSame, type PortCase } from './cases.ts'

interface FolderSetting {
  folders: Folders
  /** A picked file as this platform gives it. */
  pick: (bytes: Uint8Array) => Promise<PickedFile>
  /** The bytes behind an address that `uri` gave. */
  read: (uri: string) => Promise<Uint8Array>
  /** Address of the echo server. */
  server: string
}

const BYTES = new Uint8Array([1, 2, 3, 250])

function withFolder(
  name: string,
  test: (folder: Folder, setting: FolderSetting) => Promise<void>,
): PortCase<FolderSetting> {
  return {
    name,
    async run(setting) {
      const folder = setting.folders.open('documents', ['cases', 'b-1'])
      await folder.clear()
      await test(folder, setting)
      await folder.clear()
    },
  }
}

export const folderCases: PortCase<FolderSetting>[] = [
  withFolder('is empty before its first write', async (folder) => {
    expectSame(await folder.names(), [])
    expectSame(await folder.uri('a.jpg'), null)
    expectSame(await folder.payload('a.jpg', 'image/jpeg'), null)
    await folder.remove('a.jpg')
  }),
  withFolder('copies a picked file and shows it', async (folder, { pick, read }) => {
    expectSame(await folder.copyIn('a.jpg', await pick(BYTES)), BYTES.length)
    const uri = await folder.uri('a.jpg')
    expectSame([...(await read(uri!))], [...BYTES])
    expectSame(await folder.uri('a.jpg'), uri)
    expectSame((await folder.payload('a.jpg', 'image/jpeg'))?.contentType, 'image/jpeg')
    expectSame(await folder.names(), ['a.jpg'])
  }),
  withFolder('replaces, renames and removes files', async (folder, { pick, read }) => {
    await folder.copyIn('a.jpg', await pick(BYTES))
    await folder.copyIn('b.jpg', await pick(new Uint8Array([9])))
    await folder.rename('b.jpg', 'a.jpg')
    expectSame(await folder.names(), ['a.jpg'])
    expectSame([...(await read((await folder.uri('a.jpg'))!))], [9])
    await expectFailure(folder.rename('b.jpg', 'c.jpg'))
    await folder.remove('a.jpg')
    expectSame(await folder.uri('a.jpg'), null)
  }),
  withFolder('keeps folders apart and clears one alone', async (folder, { folders, pick }) => {
    const other = folders.open('documents', ['cases', 'b-2'])
    await folder.copyIn('a.jpg', await pick(BYTES))
    await other.copyIn('a.jpg', await pick(BYTES))
    await folder.clear()
    await folder.clear()
    expectSame([await folder.names(), await other.names()], [[], ['a.jpg']])
    await other.clear()
  }),
  withFolder('downloads with the given headers', async (folder, { read, server }) => {
    const headers = { Authorization: 'Bearer secret', Accept: 'image/*' }
    await folder.download('a.part', { uri: `${server}/echo`, headers })
    const echo = new TextDecoder().decode(await read((await folder.uri('a.part'))!))
    expectSame(JSON.parse(echo).headers.authorization, 'Bearer secret')
  }),
  withFolder('names the status of a refused download', async (folder, { server }) => {
    const request = { uri: `${server}/status/404`, headers: {} }
    const message = await expectFailure(folder.download('a.part', request))
    expectSame(/(status\s*(code)?:?|HTTP)\s*404\b/i.test(message), true)
  }),
]
