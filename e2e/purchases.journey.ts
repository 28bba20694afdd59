import { expect, test } from './kit.ts'
import { createBrigade, signIn } from './sign-in.ts'

test('a crew marks what it bought and sends what is left to the shop', async ({
  page,
  context,
  anotherPhone,
  expectedLines,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await signIn(page)
  await createBrigade(page)

  await test.step('the list stands ready on the project', async () => {
    await page.getByRole('button', { name: 'Показать пример' }).click()
    await page.getByRole('link', { name: 'Посмотреть пример' }).click()
    await page.getByRole('button', { name: /Закупка.*Куплено 0 из 2/ }).click()
    await expect(page.getByRole('heading', { name: 'Закупка' })).toBeVisible()
  })

  const cable = page.getByRole('checkbox', { name: /^Кабель/ })

  await test.step('a mark is there at once, and after a reload', async () => {
    await cable.click()
    await expect(cable).toBeChecked()
    await expect(page.getByText(/^\+996 555 000 001, /)).toBeVisible() // told by the service
    await page.reload()
    await expect(cable).toBeChecked()
  })

  await test.step('the text for the shop names only what is left', async () => {
    await page.getByRole('button', { name: 'Отправить список' }).click()
    await expect(page.getByText('Список скопирован')).toBeVisible()
    const text = await page.evaluate(() => navigator.clipboard.readText())
    expect(text).toMatch(/^Купить: .+\n\nСтены и стяжка\n• Штукатурка — \d+ меш/)
    expect(text).not.toContain('Кабель')
  })

  await test.step('a mark that is lost after the list was left is told when it is opened again', async () => {
    expectedLines.push(/ERR_FAILED .*\/purchases\/marks$/)
    const sent = page.waitForRequest('**/purchases/marks')
    let lose = () => {}
    await page.route('**/purchases/marks', (route) => {
      lose = () => void route.abort()
    })
    await page.getByRole('checkbox', { name: /^Штукатурка/ }).click()
    await page.getByRole('button', { name: 'Назад' }).click()
    await sent
    const lost = page.waitForEvent('requestfailed')
    lose()
    await lost

    await page.reload()
    await page.getByRole('button', { name: /Закупка.*Куплено 1 из 2/ }).click()
    await expect(page.getByRole('alert')).toHaveText('Нет сети — отметка не сохранена')
  })

  await test.step('another phone of the brigade has the mark too', async () => {
    const second = await anotherPhone()
    await signIn(second)
    await second.getByRole('link', { name: 'Посмотреть пример' }).click()
    await expect(second.getByRole('button', { name: /Закупка.*Куплено 1 из 2/ })).toBeVisible()
  })
})
