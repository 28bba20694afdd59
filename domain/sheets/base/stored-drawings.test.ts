// Compares whole sheets with the pictures in stored-drawings/, which any browser shows.
// After a wanted change `npm run test:unit -- sheets/base/stored-drawings -u` rewrites them; read the
// diff. `npm run sheets` shows sheets with their typeface.

import { expect, it } from 'vitest'
import { symbolSheet } from './test-symbols.ts'

it.each([['symbols', symbolSheet]] as const)('%s', async (name, draw) => {
  // Clip paths are numbered through all sheets of a process.
  const svg = draw()
    .toString()
    .replaceAll(/hc\d+-/g, 'hc-')
  await expect(`${svg}\n`).toMatchFileSnapshot(`stored-drawings/${name}.svg`)
})
