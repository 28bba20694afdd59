import { startEchoServer } from '@crew/data/testing/echo-server'
import { openDevice, runCasesIn } from './device.ts'
import { expect, test } from './kit.ts'
import { createBrigade, signIn } from './sign-in.ts'

// Requests are tried on a server of their own, which the app's pages may not call.
test.use({ bypassCSP: true })

test('a browser keeps every promise that the data layer relies on', async ({
  page,
  consoleLines,
}) => {
  await openDevice(page)
  const echo = await startEchoServer()
  await page.evaluate((server) => {
    Object.assign(globalThis, {
      setting: {
        folders: globalThis.device.folders,
        http: globalThis.device.http,
        folder: globalThis.device.folders.open('documents', ['cases', 'http']),
        server,
        pick: async (bytes: Uint8Array<ArrayBuffer>) => ({ uri: '', file: new Blob([bytes]) }),
        read: async (uri: string) => new Uint8Array(await (await fetch(uri)).arrayBuffer()),
      },
    })
  }, echo.address)

  expect(await runCasesIn(page, 'sql', 'device.sql')).toEqual([])
  expect(await runCasesIn(page, 'secure-store', 'device.secureStore')).toEqual([])
  expect(await runCasesIn(page, 'report-file', 'device.reportFile')).toEqual([])
  expect(await runCasesIn(page, 'folder', 'setting')).toEqual([])
  expect(await runCasesIn(page, 'http', 'setting')).toEqual([])
  const leftByFullDisk = await page.evaluate(async () => {
    const folder = device.folders.open('documents', ['cases', 'full'])
    await folder.copyIn('a.jpg', { uri: '', file: new Blob([]) })
    return folder.uri('a.jpg')
  })
  expect(leftByFullDisk).toBeNull() // so the photo is downloaded again
  await echo.stop()
  consoleLines.length = 0 // some cases provoke failures
})

test('what the browser had stored survives its crash', async ({ playwright, baseURL }, info) => {
  const start = async () => {
    const context = await playwright.chromium.launchPersistentContext(info.outputPath('profile'), {
      executablePath: process.env.CREW_CHROMIUM,
      baseURL,
    })
    const page = await context.newPage()
    await openDevice(page)
    return { context, page }
  }

  let stored = 0
  const first = await start()
  await first.page.exposeFunction('tellStored', (id: number) => {
    stored = id
  })
  const writing = first.page.evaluate(`(async () => {
    const notes = await device.sql.open('crash.db')
    await notes.exec('CREATE TABLE notes (id INTEGER PRIMARY KEY, text TEXT)')
    for (let id = 1; ; id++) {
      await notes.transaction([{ sql: 'INSERT INTO notes VALUES (?, ?)', rows: [[id, 'Стена']] }])
      await device.secureStore.set('crash', String(id))
      tellStored(id)
    }
  })()`)
  writing.catch(() => {}) // ends with the browser
  await expect.poll(() => stored).toBeGreaterThan(20)
  const browser = await first.context.newCDPSession(first.page)
  browser.send('Browser.crash').catch(() => {})
  await first.context.waitForEvent('close')

  const second = await start()
  const { count, secret } = await second.page.evaluate(async () => {
    const notes = await device.sql.open('crash.db')
    const [row] = await notes.all('SELECT count(*) AS count FROM notes')
    return { count: Number(row!.count), secret: Number(await device.secureStore.get('crash')) }
  })
  expect(count).toBeGreaterThanOrEqual(stored)
  expect(secret).toBeGreaterThanOrEqual(stored)
  await second.context.close()
})

test('a second tab says where the data is open, and opens it afterwards', async ({
  page,
  context,
}) => {
  await signIn(page)
  await createBrigade(page)

  const second = await context.newPage()
  await second.goto('/')
  await expect(second.getByText(/уже открыто в другой вкладке/)).toBeVisible()
  await page.close()
  await second.getByRole('button', { name: 'Попробовать снова' }).click()
  await expect(second.getByRole('heading', { name: 'Объекты' })).toBeVisible()
})
