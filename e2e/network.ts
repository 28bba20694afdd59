// Takes a phone off the network and back. The app opens without one all the same, once its service
// worker stands by.

import type { Page } from '@playwright/test'

export async function loseNetwork(page: Page): Promise<void> {
  await page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await page.context().setOffline(true)
}

/** After a reload without a network, Chromium does not tell the page that there is one again. */
export async function findNetwork(page: Page): Promise<void> {
  await page.context().setOffline(false)
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
}
