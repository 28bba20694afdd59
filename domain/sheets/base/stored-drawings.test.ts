// Compares whole sheets with the pictures in stored-drawings/, which any browser shows.
// After a wanted change `npm run test:unit -- sheets/base/stored-drawings -u` rewrites them; read the
// diff. `npm run sheets` shows sheets with their typeface.

import { expect, it } from 'vitest'
import type { Room } from '../../records/room.ts'
import { roomOf } from '../../room/test-rooms.ts'
import { drawCabinetSheet } from './cabinet/cabinet-sheet.ts'
import { CABINET_FLATS, CABINET_FRAME, cabinetFlat } from './cabinet/test-cabinet-flats.ts'
import { planRoomElevations } from './elevations/room-pages.ts'
import { roomElevationSheet } from './elevations/room-sheets.ts'
import type { Sheet } from './sheet.ts'
import { symbolSheet } from './test-symbols.ts'

const kitchen = roomOf([3200, 2800, 3200, 2800], {
  name: 'Кухня',
  kind: 'kitchen',
  elements: [
    { id: 'window', type: 'window', wallId: 'w0', offset: 900, width: 1400, height: 1450 },
    { id: 'radiator', type: 'radiator', wallId: 'w0', offset: 1000, width: 1200 },
    { id: 'gas', type: 'riser', wallId: 'w1', offset: 100, medium: 'gas' },
    { id: 'sink', type: 'plumbing', wallId: 'w1', offset: 800, fixture: 'kitchen_sink' },
    { id: 'washer', type: 'plumbing', wallId: 'w1', offset: 1500, fixture: 'dishwasher' },
    { id: 'washer-line', type: 'socket', wallId: 'w1', offset: 1700, dedicatedLine: 'dishwasher' },
    { id: 'worktop', type: 'socket', wallId: 'w1', offset: 1200, elevation: 1100, gang: 3 },
    { id: 'strip', type: 'led', wallId: 'w1', offset: 400, width: 1600, elevation: 1450 },
    { id: 'vent', type: 'vent', wallId: 'w1', offset: 2300, width: 500, depth: 400 },
    { id: 'door', type: 'door', wallId: 'w2', offset: 2200, width: 800, height: 2000 },
    { id: 'switch', type: 'switch', wallId: 'w2', offset: 2050, gang: 2, switchKind: 'two_way' },
    { id: 'tv', type: 'lowvoltage', wallId: 'w3', offset: 1400, elevation: 1500, lowVoltage: 'tv' },
    { id: 'tv-socket', type: 'socket', wallId: 'w3', offset: 1280, elevation: 1500 },
  ],
})

const bathroom = roomOf([1900, 1700, undefined, 1700], {
  name: 'Ванная',
  kind: 'bathroom',
  ceilingHeight: undefined,
  elements: [
    { id: 'bath', type: 'plumbing', wallId: 'w0', offset: 900, fixture: 'bath' },
    { id: 'box', type: 'box', wallId: 'w0', offset: 1600, width: 300 },
    { id: 'basin', type: 'plumbing', wallId: 'w1', offset: 600, fixture: 'sink' },
    { id: 'shaver', type: 'socket', wallId: 'w1', offset: 1050, elevation: 1000 },
    { id: 'lamp', type: 'light', wallId: 'w1', offset: 600, source: { kind: 'norm_auto' } },
    { id: 'door', type: 'door', wallId: 'w2', offset: 300, width: 700 },
    { id: 'rail', type: 'plumbing', wallId: 'w3', offset: 900, fixture: 'towel_rail' },
  ],
})

function elevations(room: Room): Sheet {
  const info = { object: 'Садовая 12, кв. 5', brigade: 'Бригада Ивана', date: '12.05.2026' }
  const plan = planRoomElevations(room)!
  return roomElevationSheet(plan, 0, { ...info, sheetNo: 7, sheets: 30 }).sheet
}

function cabinet(name: keyof typeof CABINET_FLATS): Sheet {
  return drawCabinetSheet(cabinetFlat(CABINET_FLATS[name]), CABINET_FRAME).sheet
}

it.each([
  ['symbols', symbolSheet],
  ['kitchen-walls', () => elevations(kitchen)],
  ['bathroom-walls', () => elevations(bathroom)],
  ['cabinet', () => cabinet('comfort-floor')],
  ['cabinet-over-toilet', () => cabinet('elite-over')],
])('%s', async (name, draw) => {
  // Clip paths are numbered through all sheets of a process.
  const svg = draw()
    .toString()
    .replaceAll(/hc\d+-/g, 'hc-')
  await expect(`${svg}\n`).toMatchFileSnapshot(`stored-drawings/${name}.svg`)
})
