// From the first screen to the projects list, as a user goes there.

import { expect, type Page } from '@playwright/test'

export const PHONE = '+996 555 000 001'

/** Signs in with the code that the service would have sent. */
export async function signIn(page: Page, phone = PHONE): Promise<void> {
  const code = await askForCode(page, phone)
  await page.getByRole('textbox', { name: 'Код из сообщения' }).fill(code) // sent at once
}

/** Ends where the code is typed in. */
export async function askForCode(page: Page, phone = PHONE): Promise<string> {
  await page.goto('/')
  await page.getByRole('textbox', { name: 'Номер телефона' }).fill(phone)
  await page.getByRole('button', { name: 'Получить код' }).click()
  await expect(page.getByRole('heading', { name: 'Введите код' })).toBeVisible()

  const answer = await page.request.get('/_dev/code', { params: { phone } })
  const { code } = await answer.json()
  return code
}

/** The step after the first sign-in; ends on the empty projects list. */
export async function createBrigade(page: Page, name = 'Мастера'): Promise<void> {
  await page.getByRole('textbox', { name: 'Название бригады' }).fill(name)
  await page.getByRole('button', { name: 'Создать бригаду' }).click()
  await expect(page.getByRole('heading', { name: 'Объекты' })).toBeVisible()
}

export async function createProject(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Новый объект' }).click()
  await page.getByRole('textbox', { name: 'Название' }).fill(name)
  await page.getByRole('button', { name: 'Создать объект' }).click()
  await expect(page.getByRole('heading', { name })).toBeVisible()
}

/** From the project's screen to the new room's. */
export async function addRoom(page: Page, kind: string): Promise<void> {
  await page.getByRole('button', { name: 'Добавить комнату' }).click()
  await page.getByRole('radio', { name: kind }).click()
  await page.getByRole('button', { name: 'Добавить комнату' }).click()
  await expect(page.getByRole('heading', { name: kind })).toBeVisible()
}
