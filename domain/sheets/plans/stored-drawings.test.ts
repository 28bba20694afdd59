// Compares whole plan sheets of a small flat with the pictures in stored-drawings/, which any browser
// shows. After a wanted change `npm run test:unit -- sheets/plans/stored-drawings -u` rewrites them; read
// the diff. `npm run sheets` shows them with their typeface.

import { expect, it } from 'vitest'
import { SAMPLE_FLATS } from '../../../scripts/sample-flats.ts'
import { resolvePresets } from '../../estimate/own-presets.ts'
import { buildTechPlan } from '../../techplan/tech-plan.ts'
import { lightingPlanSheet } from './lighting/lighting-sheet.ts'
import { socketPlanSheet } from './sockets.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }
const { rooms, doc } = SAMPLE_FLATS.find(({ name }) => name === 'studio')!
const plan = buildTechPlan(rooms, null, resolvePresets(null), doc)

it.each([
  ['sockets', () => socketPlanSheet(rooms, frame)],
  ['lights', () => lightingPlanSheet(rooms, plan, frame)],
] as const)('%s', async (name, draw) => {
  // Clip paths are numbered through all sheets of a process.
  const svg = draw().svg.replaceAll(/hc\d+-/g, 'hc-')
  await expect(`${svg}\n`).toMatchFileSnapshot(`stored-drawings/${name}.svg`)
})
