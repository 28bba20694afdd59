import { expect, test } from './kit.ts'
import { addRoom, createBrigade, createProject, signIn } from './sign-in.ts'

test.use({ permissions: ['microphone'] })

test('a master measures a crooked kitchen by hand and dictates the hall', async ({ page }) => {
  const tab = (name: string | RegExp) => page.getByRole('tab', { name })
  const button = (name: string | RegExp) => page.getByRole('button', { name })

  await signIn(page)
  await createBrigade(page)
  await createProject(page, 'Садовая 12, кв. 5')

  await test.step('lengths go in one after another with the next key', async () => {
    await addRoom(page, 'Кухня')
    await expect(tab('Вопросы, 5')).toBeVisible()
    await page.getByRole('textbox', { name: 'Высота потолка' }).focus()
    for (const length of ['2,70', '4,00', '3,00', '4 м', '3150']) {
      await page.keyboard.type(length)
      await page.keyboard.press('Enter')
    }
  })

  await test.step('the walls do not meet: the question asks for a diagonal', async () => {
    await tab('Вопросы, 1').click()
    await button(/Стены не сходятся на 150 мм.*Измерь диагональ из угла 1 в угол 3/).click()
    await button('Добавить диагональ').click()
    await page.getByRole('textbox', { name: 'Длина диагонали' }).fill('5,00')
    await button('Сохранить').click()
  })

  await test.step('the plan stands, and the master may leave', async () => {
    await tab('Вопросы').click()
    await expect(page.getByText('Все замеры на месте — можно уходить')).toBeVisible()
    await tab('План').click()
    await expect(page.getByRole('button', { name: 'План: Кухня' })).toBeVisible()
    await button('Назад').click()
  })

  await test.step('the hall is spoken, read by the service and applied', async () => {
    await addRoom(page, 'Коридор')
    await button('Диктовать замеры').click()
    await button('Записать голосом').click()
    await button('Готово').click()
    await expect(page.getByText('Готово: текст ниже — проверьте, что понял.')).toBeVisible()
    await button('Применить').click()
    await expect(page.getByText('Записал 3 замера из диктовки.')).toBeVisible()
    await expect(page.getByRole('textbox', { name: 'Высота потолка' })).toHaveValue('2700')
  })

  await test.step('the AI reads a word that the rules do not know', async () => {
    await button('Диктовать замеры').click()
    await page
      .getByRole('textbox', { name: 'Замеры текстом' })
      .fill('стена 3 четыре метра, сторона 4 три метра')
    await page.goBack() // closes the sheet, not the room below it
    await button('Остаться').click()
    await page.getByRole('checkbox', { name: 'ИИ: Стена 4 — 3,00 м' }).click()
    await button('Применить').click()
    await tab('Вопросы').click()
    await expect(page.getByText('Все замеры на месте — можно уходить')).toBeVisible()
  })

  await test.step('a small phone shows what a form understood, and Back asks before it goes', async () => {
    await page.setViewportSize({ width: 360, height: 640 })
    await tab('Элементы').click()
    await button('Добавить элемент').click()
    await page.getByRole('radio', { name: 'Розетка' }).click()
    const height = page.getByRole('textbox', { name: 'Высота центра от пола' })
    await height.click()
    await page.keyboard.type('30')
    await expect(page.getByText('= 300 мм')).toBeInViewport({ ratio: 1 })

    for (const goBack of [() => page.goBack(), () => button('Назад').click()]) {
      await goBack()
      await button('Остаться').click()
      await expect(height).toHaveValue('300 мм')
    }
    await page.goBack()
    await button('Выйти').click()
    await expect(page.getByText('Элементов пока нет')).toBeVisible()
  })
})
