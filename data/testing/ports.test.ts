import { join } from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { runCases } from './cases.ts'
import { startEchoServer } from './echo-server.ts'
import { folderCases } from './folder-cases.ts'
import { httpCases } from './http-cases.ts'
import { createNodeDevice, nodeReportFile } from './node-device.ts'
import { reportFileCases } from './report-file-cases.ts'
import { secureStoreCases } from './secure-store-cases.ts'
import { sqlCases } from './sql-cases.ts'

const device = createNodeDevice()
let echo: Awaited<ReturnType<typeof startEchoServer>>

beforeAll(async () => {
  echo = await startEchoServer()
})
afterAll(async () => {
  await echo.stop()
  device.dispose()
})

it('Node has a SQL database as the data layer needs it', async () => {
  expect(await runCases(sqlCases, device.sql)).toEqual([])
})

it('Node has folders as the data layer needs them', async () => {
  const read = async (uri: string) => {
    const { readFile } = await import('node:fs/promises')
    return readFile(new URL(uri))
  }
  const setting = { folders: device.folders, pick: device.pick, read, server: echo.address }
  expect(await runCases(folderCases, setting)).toEqual([])
})

it('Node exchanges HTTP as the data layer needs it', async () => {
  const folder = device.folders.open('documents', ['http'])
  const setting = { http: device.http, server: echo.address, folder, pick: device.pick }
  expect(await runCases(httpCases, setting)).toEqual([])
})

it('the small stores of tests behave like those of a device', async () => {
  const reportFile = nodeReportFile(join(device.root, 'case.json'))
  expect(await runCases(secureStoreCases, device.secureStore)).toEqual([])
  expect(await runCases(reportFileCases, reportFile)).toEqual([])
})
