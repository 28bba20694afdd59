import { writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type { Device } from '@crew/data/ports'
import { runCases } from '@crew/data/testing/cases'
import { startEchoServer } from '@crew/data/testing/echo-server'
import { folderCases } from '@crew/data/testing/folder-cases'
import { httpCases } from '@crew/data/testing/http-cases'
import { reportFileCases } from '@crew/data/testing/report-file-cases'
import { secureStoreCases } from '@crew/data/testing/secure-store-cases'
import { sqlCases } from '@crew/data/testing/sql-cases'
import type { MeResponse } from '@crew/domain/records/account'
import type { WallElement } from '@crew/domain/records/room'
import type { PullResponse } from '@crew/domain/records/sync'
import { project, room } from '@crew/service/testing/changes'
import { gatherTeam, startTestService, type TestService } from '@crew/service/testing/test-service'
import { expect, test } from '@playwright/test'
import { buildPhoneApp } from '../scripts/phone-build.ts'
import { catchDevice } from './device.ts'
import { Phone } from './phone/phone.ts'
import { endWhenStuck } from './phone/watch.ts'
import { PHONE } from './sign-in.ts'

test.describe.configure({ mode: 'default' }) // one after the other: the app is built once

let app: string
let service: TestService
let folder: string

test.beforeAll(async () => {
  test.setTimeout(300_000)
  endWhenStuck()
  app = await buildPhoneApp()
})
test.beforeEach(async ({ browserName: _ }, info) => {
  folder = info.outputPath('phone')
  service = await startTestService()
})
test.afterEach(() => service.close())

test('an Android phone keeps every promise that the data layer relies on', async () => {
  const phone = new Phone({ app, folder, service: service.url, prepare: catchDevice })
  await phone.shows('Вход')
  const { sql, secureStore, reportFile, folders, http } = phone.engine.device as Device
  const echo = await startEchoServer()

  let picked = 0
  const setting = {
    folders,
    http,
    folder: folders.open('documents', ['http']),
    server: echo.address,
    read: (uri: string) => readFile(fileURLToPath(uri)),
    async pick(bytes: Uint8Array) {
      picked += 1
      const path = join(folder, 'cache', `picked-${picked}`)
      writeFileSync(path, bytes)
      return { uri: pathToFileURL(path).href }
    },
  }
  expect(await runCases(sqlCases, sql)).toEqual([])
  expect(await runCases(secureStoreCases, secureStore)).toEqual([])
  expect(await runCases(reportFileCases, reportFile)).toEqual([])
  expect(await runCases(folderCases, setting)).toEqual([])
  expect(await runCases(httpCases, setting)).toEqual([])
  phone.kill()
  await echo.stop()
})

test('a socket on a wall follows the finger that has rested on it, and stays when it scrolls', async () => {
  const place = { wallId: 'w0', offset: 2000, elevation: 300 }
  const phone = await openKitchen([{ id: 'e0', type: 'socket', ...place }])
  await phone.press('План')
  await phone.press(/^Стена 1/)
  await phone.shows('от угла 2000 · высота 300')
  await phone.rests() // the drawing has taken the width of its place
  const socket = { x: 205, y: 218 }
  for (const by of [80, -80]) {
    await phone.drag('Развёртка стены', socket, { x: by, y: 0 }, 0)
    await phone.drag('Развёртка стены', socket, { x: 0, y: by }, 0)
  }
  await phone.rests()
  await phone.shows('от угла 2000 · высота 300')
  await phone.drag('Развёртка стены', socket, { x: 80, y: 0 }, 400)
  await phone.shows('от угла 2880 · высота 300')

  const chip = { x: 205, y: 500 }
  const ontoWall = { x: 0, y: -350 }
  await phone.drag('Розетка', chip, ontoWall, 0)
  await phone.rests()
  await phone.has(1, 'Розетка') // the screen of a new one would say it again
  await phone.drag('Розетка', chip, ontoWall, 400)
  await phone.shows('Место уже есть — поставили на развёртке.')
  await phone.rests()
  expect(phone.errors).toEqual([])
  phone.kill()
})

test('a press that leaves a box stores what stands in it, though the box keeps the focus', async () => {
  const phone = await openKitchen()
  const length = 'Длина по полу, стена 1'
  await phone.type(length, '5,2')
  await phone.press('План')
  await phone.shows('5200 мм')
  await phone.press('Замеры')
  for (const text of ['5', '5,', '5,,']) await phone.type(length, text)
  await phone.press('Назад')
  await phone.press('Остаться')
  await phone.press('План')
  await phone.shows('5200 мм')
  await phone.press('Назад') // asks about the red text behind the tab, and leads there
  await phone.press('Остаться')
  await phone.shows('Не понял число. Пример: 3,20 или 3200')
  await phone.rests()
  expect(phone.errors).toEqual([])
  phone.kill()
})

test('a recording keeps the screen on, and ends with the app out of sight', async () => {
  const phone = await openKitchen()
  await phone.press('Диктовать замеры')
  await phone.press('Записать голосом')
  await phone.shows('Говорите замеры по порядку…')
  expect(phone.litBy.size).toBe(1)

  phone.leaveApp()
  await phone.shows(
    'Запись остановилась, когда приложение закрылось. Сказанное до этого сохранено.',
  )
  await phone.shows('Готово: текст ниже — проверьте, что понял.')
  expect([phone.litBy.size, phone.errors]).toEqual([0, []])
  phone.kill()
})

test('photos stay also when Android ends the app under its open camera', async () => {
  const start = () => new Phone({ app, folder, service: service.url })
  let phone = start()

  await test.step('the first sign-in, brigade, project and room', async () => {
    await signIn(phone, PHONE)
    await phone.type('Название бригады', 'Мастера')
    await phone.press('Создать бригаду')
    await phone.press('Новый объект')
    await phone.type('Название', 'Садовая 12')
    await phone.press('Создать объект')
    await phone.press('Добавить комнату')
    await phone.press('Кухня')
    await phone.press('Добавить комнату')
  })

  await test.step('a photo of a wall reaches the service', async () => {
    await phone.press('Фото')
    phone.camera = (picture) => {
      writeFileSync(picture, 'jpeg')
      return 'taken'
    }
    await phone.press(/^Сфотографировать/)
    await phone.has(1, 'Загружено')
  })

  await test.step('one from the gallery is sent as what it is', async () => {
    await phone.press(/^Выбрать из галереи/)
    await phone.has(2, 'Загружено')
    const { call } = await service.signIn(PHONE)
    const { body: me } = await call<MeResponse>('GET', '/me')
    const path = `/brigades/${me.brigades[0]!.id}/sync/pull`
    const { changes } = (await call<PullResponse>('GET', path)).body
    const types = changes.flatMap(({ entity, data }) =>
      entity === 'photo' ? [data.contentType] : [],
    )
    expect(types).toEqual(['image/jpeg', 'image/jpeg'])
  })

  // The camera writes its picture although nobody waits for it any more.
  const photographAndRestart = async () => {
    const written = new Promise<void>((resolve) => {
      phone.camera = (picture) => {
        writeFileSync(picture, 'jpeg')
        resolve()
        return 'left open'
      }
    })
    await phone.press(/^Сфотографировать/)
    await written
    phone.kill()
    phone = start()
    await phone.press(/^Садовая 12/)
  }

  await test.step('one more, without the app', async () => {
    await photographAndRestart()
    await phone.press(/^Кухня/)
    await phone.press('Фото')
    await phone.has(3, 'Загружено')
  })

  await test.step('the first photo of an untouched report', async () => {
    await phone.press('Назад')
    await phone.press('Отчёт за день')
    await photographAndRestart()
    await phone.press('Отчёт за день')
    await phone.shows('Черновик восстановлен')
    await phone.has(1, 'Убрать фото 1')
    await phone.rests()
  })
  expect(phone.errors).toEqual([])
  phone.kill()
})

/** A master's phone in the kitchen of 4 by 3 metres that the foreman has measured. */
async function openKitchen(elements: WallElement[] = []): Promise<Phone> {
  const { foreman, master, push } = await gatherTeam(service)
  const flat = project({ name: 'Садовая 12' })
  const walls = [4000, 3000, 4000, 3000].map((length, i) => ({ id: `w${i}`, length }))
  await push(foreman, flat, room(flat.id, {}, { name: 'Кухня', walls, elements }))

  const phone = new Phone({ app, folder, service: service.url })
  await signIn(phone, master.user.phone)
  await phone.press(/^Садовая 12/)
  await phone.press(/^Кухня/)
  return phone
}

async function signIn(phone: Phone, number: string): Promise<void> {
  await phone.type('Номер телефона', number)
  await phone.press('Получить код')
  await phone.shows('Введите код')
  const query = `phone=${encodeURIComponent(number)}`
  const { body } = await service.dev<{ code: string }>('GET', `/code?${query}`)
  await phone.type('Код из сообщения', body.code)
}
