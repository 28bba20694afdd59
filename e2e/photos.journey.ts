/*
 * Walks one project from a photographed floor plan to a measured window in the kitchen. The steps
 * share one page and build on each other: the first opens the kitchen, the second adds a window to
 * its wall, and the third turns down a suggested toilet and reloads. Run alone, a later step would
 * lack its room or its photo.
 */
import { expect, test } from './kit.ts'
import { takePhoto } from './photo.ts'
import { createBrigade, createProject, signIn } from './sign-in.ts'

test('the AI reads rooms from a floor plan and elements from a photo of a wall', async ({
  page,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  await signIn(page)
  await createBrigade(page)
  await createProject(page, 'Садовая 12, кв. 5')

  await test.step('a photo of the floor plan becomes rooms to measure', async () => {
    await takePhoto(page, 'Сфотографировать план')
    await expect(page.getByText('Прочитано помещений: 6')).toBeVisible()
    await button('Комнаты по плану БТИ (6)').click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Добавить' }).click()
    await button(/^Кухня/).click()
  })

  await test.step('a photo of a wall shows the AI a window, which the master measures', async () => {
    await page.getByRole('tab', { name: 'Фото' }).click()
    await takePhoto(page, 'Сфотографировать, стена 1')
    await expect(page.getByText('Окно во всю стену')).toBeVisible()
    await button('Добавить, окно').click()

    const sizes = { 'От левого угла': '90 см', Ширина: '1,40', Высота: '1450' }
    // The sizes are typed in three ways on purpose of the last check: `90 см`, `1,40` and `1450`
    // must end up as 900, 1400 and 1450. `exact` is needed because `Высота` is also part of
    // `Высота подоконника`.
    for (const [name, size] of Object.entries(sizes)) {
      await page.getByRole('textbox', { name, exact: true }).fill(size)
    }
    await page.getByRole('textbox', { name: 'Высота подоконника' }).fill('0,85')
    await button('Добавить').click()
    await expect(page.getByText('Добавлено в план')).toBeVisible()
  })

  await test.step('a kitchen has no toilet, and the answer stays after a reload', async () => {
    const toilet = page.getByText('Это унитаз на инсталляции?')
    // Seen first, so that its absence after the click proves something.
    await expect(toilet).toBeVisible()
    await button('Нет такого, унитаз').click()
    await expect(toilet).toBeHidden()
    await page.reload()
    // Waits until the reloaded page has its content; on a page still empty the toilet would count
    // as hidden at once.
    await expect(page.getByText('Добавлено в план')).toBeVisible()
    await expect(toilet).toBeHidden()

    await page.getByRole('tab', { name: 'Элементы' }).click()
    await expect(button(/^Окно/)).toContainText('от угла 900 · ширина 1400 · высота 1450')
  })
})
