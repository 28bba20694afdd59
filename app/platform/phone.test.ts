// The phone's own files, which neither the browser build nor other tests load, over stand-ins for
// Expo's modules. They are imported with their extension: without one it would be the browser's twin.

import { utimesSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { runCases } from '@crew/data/testing/cases'
import { startEchoServer } from '@crew/data/testing/echo-server'
import { folderCases } from '@crew/data/testing/folder-cases'
import { httpCases } from '@crew/data/testing/http-cases'
import { reportFileCases } from '@crew/data/testing/report-file-cases'
import { sqlCases } from '@crew/data/testing/sql-cases'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { Directory, File, Paths } from '../testing/expo-file-system'
import { folders } from './folders.ts'
import { http } from './http.ts'
import { deleteLeftFiles, findLeftPicture } from './left-files.ts'
import { reportFile } from './report-file.ts'
import { sqlDatabases } from './sql.ts'

vi.mock('expo-file-system', () => import('../testing/expo-file-system'))
vi.mock('expo-sqlite', () => import('../testing/expo-sqlite'))

describe('the phone gives the data layer', () => {
  let echo: Awaited<ReturnType<typeof startEchoServer>>
  beforeAll(async () => {
    echo = await startEchoServer()
  })
  afterAll(() => echo.stop())

  let picked = 0
  // Each call writes a file of its own, picked-1, then picked-2, so a later pick never overwrites
  // the bytes of an earlier one.
  async function pick(bytes: Uint8Array) {
    picked += 1
    const file = new File(Paths.cache, `picked-${picked}`)
    file.write(bytes)
    return { uri: file.uri }
  }

  it('a SQL database', async () => {
    expect(await runCases(sqlCases, sqlDatabases)).toEqual([])
  })

  it('folders', async () => {
    const read = (uri: string) => readFile(fileURLToPath(uri))
    const setting = { folders, pick, read, server: echo.address }
    expect(await runCases(folderCases, setting)).toEqual([])
  })

  it('HTTP', async () => {
    const folder = folders.open('documents', ['http'])
    expect(await runCases(httpCases, { http, server: echo.address, folder, pick })).toEqual([])
  })

  it('a file for error reports', async () => {
    expect(await runCases(reportFileCases, reportFile)).toEqual([])
  })
})

describe('the picture of a camera that outlived the app', () => {
  const pictures = new Directory(Paths.cache, 'ImagePicker')
  beforeEach(deleteLeftFiles)

  it('is the first one written since the camera opened', () => {
    expect(findLeftPicture(0)).toBeNull()
    pictures.create({})
    const write = (name: string, text: string, at: number) => {
      const file = new File(pictures, name)
      file.write(text)
      // `utimesSync` takes seconds while `at` is in milliseconds: 30_000 is set as 30.
      utimesSync(file.path, at / 1000, at / 1000)
      return file.uri
    }
    write('before', 'jpeg', 5_000)
    write('cancelled', '', 20_000)
    // With the camera opened at 10_000, "before" from 5_000 is too old, and "cancelled" from
    // 20_000 is recent enough but empty, so neither counts.
    expect(findLeftPicture(10_000)).toBeNull()

    write('smaller copy', 'jp', 31_000)
    // Written last but dated 30_000, a second before the smaller copy: the time of the file
    // decides, not the order in which the test made them. The empty file from 20_000 is earlier
    // still and has to be passed over.
    const uri = write('original', 'jpeg', 30_000)
    expect(findLeftPicture(10_000)).toEqual({ uri, mimeType: 'image/jpeg' })
  })
})
