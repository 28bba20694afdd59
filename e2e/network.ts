// Takes a phone off the network and back. An installed app has its own files on the phone, so here
// the page gets them too: only what it asks of the service fails.

import type { Page } from '@playwright/test'

export async function loseNetwork(page: Page): Promise<void> {
  const context = page.context()
  await context.route(isAppFile, async (route) => {
    const answer = await fetch(route.request().url())
    await route.fulfill({
      status: answer.status,
      headers: Object.fromEntries(answer.headers),
      body: Buffer.from(await answer.arrayBuffer()),
    })
  })
  await context.setOffline(true)
}

export async function findNetwork(page: Page): Promise<void> {
  await page.context().setOffline(false)
  await page.context().unroute(isAppFile)
}

function isAppFile({ pathname }: URL): boolean {
  return !pathname.startsWith('/api/')
}
