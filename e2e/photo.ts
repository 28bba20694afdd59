// Takes a photo as the crew does. The browser has no camera app and asks for a file instead: it
// gets a picture of the screen.

import type { Page } from '@playwright/test'

export async function takePhoto(page: Page, button: string): Promise<void> {
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: button }).click(),
  ])
  const buffer = await page.screenshot({ type: 'jpeg' })
  await chooser.setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer })
}
