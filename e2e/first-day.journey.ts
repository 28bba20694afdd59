import { expect, test } from './kit.ts'
import { findNetwork, loseNetwork } from './network.ts'
import { askForCode, createBrigade, signIn } from './sign-in.ts'

test('a foreman sets up their first project, loses the network, and a second phone hears of it', async ({
  page,
  anotherPhone,
  expectedLines,
}) => {
  await test.step('a wrong code costs an attempt, the right one signs in', async () => {
    expectedLines.push(/400 .*\/otp\/verify$/)
    const code = await askForCode(page)
    const box = page.getByRole('textbox', { name: 'Код из сообщения' })
    await box.fill(code === '111111' ? '222222' : '111111')
    await expect(page.getByText('Неверный код. Осталось попыток: 4.')).toBeVisible()
    await box.fill(code)
  })

  await test.step('the first brigade, project and room', async () => {
    await createBrigade(page, 'Ремонт под ключ')
    await page.getByRole('button', { name: 'Новый объект' }).click()
    await page.getByRole('textbox', { name: 'Название' }).fill('Садовая 12, кв. 5')
    await page.getByRole('textbox', { name: 'Имя клиента' }).fill('Айгуль')
    await page.getByRole('button', { name: 'Создать объект' }).click()

    await page.getByRole('button', { name: 'Добавить комнату' }).click()
    await page.getByRole('radio', { name: 'Кухня' }).click()
    await page.getByRole('button', { name: 'Добавить комнату' }).click()
    await expect(page.getByRole('heading', { name: 'Кухня' })).toBeVisible()
  })

  await test.step('all of it is there after a reload', async () => {
    await page.reload()
    await expect(page.getByRole('heading', { name: 'Кухня' })).toBeVisible()
    await page.getByRole('button', { name: 'Назад' }).click()
    await expect(page.getByRole('heading', { name: 'Садовая 12, кв. 5' })).toBeVisible()
    await expect(page.getByRole('button', { name: 'Синхронизация: Сохранено' })).toBeVisible()
  })

  await test.step('an edit without a network outlives a reload', async () => {
    await loseNetwork(page)
    await page.getByRole('button', { name: 'Изменить объект' }).click()
    await page.getByRole('textbox', { name: 'Адрес' }).fill('Бишкек, Садовая 12')
    await page.getByRole('button', { name: 'Сохранить' }).click()
    await expect(page.getByText('Нет сети — всё сохранено на телефоне')).toBeVisible()

    await page.reload()
    await expect(page.getByText('Бишкек, Садовая 12')).toBeVisible()
    await expect(page.getByRole('button', { name: /Ждёт отправки: 1$/ })).toBeVisible()
  })

  await test.step('with the network back, the edit reaches a second phone', async () => {
    await findNetwork(page)
    await expect(page.getByRole('button', { name: 'Синхронизация: Сохранено' })).toBeVisible()

    const second = await anotherPhone()
    await signIn(second)
    await second.getByRole('button', { name: /Садовая 12, кв. 5/ }).click()
    await expect(second.getByText('Бишкек, Садовая 12', { exact: true })).toBeVisible()
    await expect(second.getByRole('button', { name: /Кухня/ })).toBeVisible()
  })
})
