import { expect, test } from './kit.ts'

test('the app opens with nothing in the console', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByText(/\p{L}/u).first()).toBeVisible()
})
