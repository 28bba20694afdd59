import { expect, test } from './kit.ts'
import { findNetwork, loseNetwork } from './network.ts'

test('the app opens with nothing in the console', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByRole('heading', { name: 'Вход' })).toBeVisible()
})

test('a browser that has long forgotten its copies opens the app without a network', async ({
  page,
}) => {
  await page.goto('/')
  await loseNetwork(page)
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Network.clearBrowserCache')
  await page.goto('/login')
  await expect(page.getByRole('heading', { name: 'Вход' })).toBeVisible()
  await findNetwork(page)
})
