import { expect, test } from './kit.ts'

test('the app opens with nothing in the console', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByRole('heading', { name: 'Вход' })).toBeVisible()
})
