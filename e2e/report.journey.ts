import { gatherTeam } from '@crew/service/testing/test-service'
import { expect, test } from './kit.ts'
import { findNetwork, loseNetwork } from './network.ts'
import { takePhoto } from './photo.ts'
import { signIn } from './sign-in.ts'

test('a master reports a day from a cellar, mends what comes back and sees the pay', async ({
  page,
  service,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  const plaster = page.getByRole('checkbox', { name: 'Штукатурка стен, Кухня' })

  const { foreman, master, home } = await gatherTeam(service, { showMemberEarnings: true })
  await foreman.call('POST', `${home}/sample`)
  await signIn(page, master.user.phone)
  await button(/Пример/).click()

  await test.step('works and a photo go onto the form in a cellar without a network', async () => {
    await button('Отчёт за день').click()
    await expect(plaster).toBeVisible()
    await loseNetwork(page)
    await plaster.click()
    await button('Вся комната').click()
    await takePhoto(page, 'Сфотографировать')
    await expect(page.getByText('Работ: 1 · фото: 1')).toBeVisible()
  })

  await test.step('a missing amount shows itself below the plan, also on a small phone', async () => {
    const amount = page.getByRole('textbox', { name: /^Сколько сделано: Штукатурка/ })
    const usual = page.viewportSize()!
    await page.setViewportSize({ width: 360, height: 740 })
    await amount.fill('')
    await page.getByRole('radio', { name: 'Полный день' }).click()
    await expect(amount).not.toBeInViewport()
    await button('Отправить отчёт').click()
    await expect(amount).toBeInViewport({ ratio: 1 })
    await button('Вся комната').click()
    await page.setViewportSize(usual)
  })

  await test.step('the draft outlives Back and a reload', async () => {
    await button('Назад').click()
    await button('Отчёт за день').click()
    await page.reload()
    await expect(page.getByText('Черновик восстановлен')).toBeVisible()
    await expect(plaster).toBeChecked()
    await expect(page.getByText('Работ: 1 · фото: 1')).toBeVisible()
  })

  await test.step('a recording without a text holds the report up, and shows itself', async () => {
    await button('Надиктовать').click()
    await button('Записать голосом').click()
    await button('Готово').click()
    await expect(page.getByText(/^Сохранено. Расшифруем/)).toBeVisible()
    await button('Закрыть').click()
    const remove = button(/^Удалить, запись/)
    await page.getByRole('textbox', { name: /^Комментарий/ }).click()
    await expect(remove).not.toBeInViewport()
    await button('Отправить отчёт').click()
    await button('Не отправлять').click()
    await expect(remove).toBeInViewport()
    await remove.click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Удалить' }).click()
    await expect(remove).toBeHidden()
  })

  const mine = button(/^Отчёт за \d/)

  await test.step('sent in the cellar, it arrives once there is a network', async () => {
    await button('Отправить отчёт').click()
    await expect(mine).toContainText('Ждёт отправки')
    await findNetwork(page)
    await expect(mine).toContainText('На проверке')
  })

  const review = async (status: string, comment?: string) => {
    const { body } = await service.dev<{ reports: { id: string }[] }>('GET', '/state')
    await service.dev('POST', '/review', { reportId: body.reports[0]?.id, status, comment })
    await button(/^Синхронизация/).click()
    await button('Отправить сейчас').click()
  }

  await test.step('the foreman sends it back, and the master mends it', async () => {
    await review('returned', 'Стену 3 не закончили')
    await mine.click()
    await expect(page.getByText('«Стену 3 не закончили»')).toBeVisible()
    await page.getByRole('checkbox', { name: 'Стена 3' }).click()
    await button('Отправить исправленный').click()
    await expect(mine).toContainText('На проверке')
  })

  await test.step('a confirmed day is a paid day', async () => {
    await review('confirmed')
    await expect(mine).toContainText('Подтверждён')
    await button(/^Заработок за/).click()
    await expect(page.getByText('Полный день — 3 000 сом')).toBeVisible()
  })
})
