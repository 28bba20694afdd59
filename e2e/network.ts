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
  // A file may still be on its way to the page, which no longer waits for it.
  await page.context().unrouteAll({ behavior: 'ignoreErrors' })
}

function isAppFile({ pathname }: URL): boolean {
  return !pathname.startsWith('/api/')
}
