// From the first screen to the projects list, as a user goes there.

import { expect, type Page } from '@playwright/test'

/** Signs in with the code that the service would have sent. */
export async function signIn(page: Page, phone = '+996 555 000 001'): Promise<void> {
  await page.goto('/')
  await page.getByLabel('Номер телефона').fill(phone)
  await page.getByRole('button', { name: 'Получить код' }).click()
  await expect(page.getByRole('heading', { name: 'Введите код' })).toBeVisible()

  const answer = await page.request.get('/_dev/code', { params: { phone } })
  const { code } = await answer.json()
  await page.getByLabel('Код из сообщения').fill(code) // six digits are sent at once
}

/** The step after the first sign-in; ends on the empty projects list. */
export async function createBrigade(page: Page, name = 'Мастера'): Promise<void> {
  await page.getByLabel('Название бригады').fill(name)
  await page.getByRole('button', { name: 'Создать бригаду' }).click()
  await expect(page.getByRole('heading', { name: 'Объекты' })).toBeVisible()
}
